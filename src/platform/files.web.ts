/** How long a browser may take to begin a download. */
const A_MINUTE = 60_000;

/** What a browser has downloaded is its user's, and of what he picks it makes no copies. */
export function forgetFiles(): void {}

/** A browser keeps files among its own downloads. */
export async function saveFile(name: string, content: string | Uint8Array<ArrayBuffer>): Promise<void> {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(new Blob([content]));
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), A_MINUTE);
}
