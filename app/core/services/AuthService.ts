// The one question that the whole app asks about the sign-in.

import { identity } from '#platform/identity.ts';

export class AuthService {
  static readonly instance = new AuthService();

  /** Known at once; absent for a guest. */
  currentUserUid(): string | undefined {
    return identity.uid;
  }
}
