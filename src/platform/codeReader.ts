/** Phones can read QR codes and barcodes without preparation. */
export async function prepareCodeReader(): Promise<void> {}
