/** Only a page can be older than what its server holds: a phone has the whole app. */
export async function renewApp(): Promise<void> {}
