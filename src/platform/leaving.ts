/** Does nothing on phones: only in a browser can the user close or reload the app like a page. */
export const askBeforeLeaving = (_isUnsaved: () => boolean): void => {};
