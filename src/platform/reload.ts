/** Only a web page can be older than its server's files. On a phone, the whole app is installed. */
export async function reloadIfOutdated(): Promise<void> {}
