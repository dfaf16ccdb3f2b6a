// The one question that the whole app asks about the sign-in.

import { identity } from '#platform/identity.ts';
import { ServiceError } from '#wire/documents.ts';

export class AuthService {
  static readonly instance = new AuthService();

  /** Known at once; absent for a guest. */
  currentUserUid(): string | undefined {
    return identity.uid;
  }

  /** For what only somebody with an account can do. Fails for a guest. */
  signedInUid(): string {
    if (!identity.uid) throw new ServiceError('signed-out', 'Only somebody who is signed in can do this.');
    return identity.uid;
  }
}
