import { identity } from '#platform/identity.ts';
import { ServiceError } from '#wire/documents.ts';

export class AuthService {
  static readonly instance = new AuthService();

  /** Uid of the signed-in user, or undefined for guests. Available as soon as the app starts. */
  currentUserUid(): string | undefined {
    return identity.uid;
  }

  /** Uid of the signed-in user. Throws for guests. */
  signedInUid(): string {
    if (!identity.uid) throw new ServiceError('signed-out', 'This action requires a signed-in user.');
    return identity.uid;
  }
}
