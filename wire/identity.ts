// Types for signing in, shared by the app and the services.

/** Response to a sign-in with a custom token. Each custom token can be used once. */
export type SignIn = {
  uid: string;
  /** Sent with each request. */
  token: string;
  /** Lifetime of the token in seconds. */
  age: number;
  /** Refresh token, which is valid until the user signs out. */
  renewal: string;
};

export type Renewed = Pick<SignIn, 'token' | 'age'>;
