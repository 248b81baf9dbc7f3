/** Calls `onKey` with the name of each key pressed. It answers whether it used the key. A phone has no such keyboard. */
export function listenToKeys(_onKey: (key: string) => boolean, _ownControls?: string): () => void {
  return () => {};
}
