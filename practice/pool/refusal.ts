/** An answer of the pool that refuses: `code` is what its clients act upon. */
export class PoolRefusal extends Error {
  constructor(
    readonly code: string,
    message: string,
  ) {
    super(message);
  }
}

export const notAuthorized = (message = 'Incorrect username or password.') =>
  new PoolRefusal('NotAuthorizedException', message);
