/** Does nothing on phones, because the installed app contains all of its code and has nothing left to download. */
export async function reloadIfOutdated(): Promise<void> {}
