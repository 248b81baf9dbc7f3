/** Web pages have no secure storage. The browser's password manager remembers the password instead. */
export const credentials = {
  read: async (): Promise<string | null> => null,
  remember: async (_password: string): Promise<void> => {},
  forget: async (): Promise<void> => {},
};
