// Signing in, as app and services speak of it.

/** What an app gets for a custom token, which signs in once. */
export type SignIn = {
  uid: string;
  /** Goes along with each request. */
  token: string;
  /** How long the token is good, in seconds. */
  age: number;
  /** Gets new tokens until the person signs out. */
  renewal: string;
};

export type Renewed = Pick<SignIn, 'token' | 'age'>;
