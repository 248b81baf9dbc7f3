import type { SignInError } from '@/session/signInState';

const EXPIRED =
  'Parola dumneavoastră a expirat. Instrucțiunile pentru setarea unei noi parole au fost trimise pe email.';

export const FORM_ERRORS = { NotAuthorizedException: 'Numele de utilizator sau parola sunt incorecte.' };
export const MAIL_CODE_ERRORS = { NotAuthorizedException: 'Ai introdus codul greșit de prea multe ori.' };
export const TOTP_ERRORS = {
  ...MAIL_CODE_ERRORS,
  ExpiredCodeException: 'Codul introdus a fost deja folosit.',
  CodeMismatchException: 'Codul introdus este greșit.',
};
export const NEW_PASSWORD_ERRORS = {
  LimitExceededException: 'Ai depășit numărul de încercări permise.',
  InvalidPasswordException: 'Dificutatea parolei este prea scăzută.',
};

/** Returns the text for the error's code, or the error's own message if `texts` has none. */
export const textOf = ({ code = '', message }: SignInError, texts: Record<string, string>): string =>
  texts[code] ?? message;

/** Like `textOf`, but also recognizes that the password has expired. */
export const signInErrorText = (error: SignInError, texts: Record<string, string>): string =>
  error.code === 'PasswordResetRequiredException' || error.message.includes('PASSWORD_EXPIRED')
    ? EXPIRED
    : textOf(error, texts);
