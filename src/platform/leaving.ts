/** Does nothing on phones, where the user can't close or reload the app like a web page. */
export const askBeforeLeaving = (_isUnsaved: () => boolean): void => {};
