/** An error response of the user pool, which signs users in. The app reacts to its `code`. */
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
