/** In a browser, calls `onKey` with each pressed key. `onKey` returns whether it has handled the key. */
export function listenToKeys(_onKey: (key: string) => boolean, _ownControls?: string): () => void {
  return () => {};
}
