/** A phone reads codes by itself. */
export async function prepareCodeReader(): Promise<void> {}
