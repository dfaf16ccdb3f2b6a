import { identity } from '#platform/identity.ts';
import { ServiceError } from '#wire/documents.ts';

export class AuthService {
  static readonly instance = new AuthService();

  /** Known as soon as the app starts. Undefined for guests. */
  currentUserUid(): string | undefined {
    return identity.uid;
  }

  /** For actions that need an account. Throws for guests. */
  signedInUid(): string {
    if (!identity.uid) throw new ServiceError('signed-out', 'This action requires a signed-in user.');
    return identity.uid;
  }
}
