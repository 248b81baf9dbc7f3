/** A browser offers no safe to a page. Its own password manager fills the form. */
export const credentials = {
  read: async (): Promise<string | null> => null,
  remember: async (_password: string): Promise<void> => {},
  forget: async (): Promise<void> => {},
};
