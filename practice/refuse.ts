/** An error code as the app reads it. "KST-9999" shows the text itself to the user. */
export type ErrorCode = `KST-${number}`;

export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly detail: string,
  ) {
    super(detail);
  }
}

/** The one way to say no: ends the request with this answer. */
export function refuse(status: number, code: ErrorCode, text: string): never {
  throw new Refusal(status, `${code} | ${text}`);
}
