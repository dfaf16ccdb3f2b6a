import { preferences } from '#platform/preferences.ts';
import type { Path } from '#wire/documents.ts';
import { newId } from '#wire/newId.ts';
import { AuthService } from '../../data/AuthService.ts';
import { FirestorePath } from '../../data/FirestorePath.ts';
import type { Fee } from './Fee.ts';

/**
 * The payment of a fee whose outcome is not known here yet. It outlives the screen, and all tabs know it: what is sent
 * again under its id is charged once.
 */
export class KeptPayment {
  readonly #key: string;
  readonly #uid = AuthService.instance.currentUserUid() ?? '';

  constructor({ paymentCase, itemReference }: Pick<Fee, 'paymentCase' | 'itemReference'>) {
    this.#key = [this.#uid, paymentCase, itemReference].join(' ');
  }

  /** Of its record, which is missing until the services have heard of it. */
  get path(): Path | undefined {
    return preferences.get('open_payments')?.[this.#key];
  }

  /** The id is to be sent along. */
  choose(): { id: string; path: Path } {
    const path = this.path ?? FirestorePath.payment(this.#uid, newId());
    preferences.set('open_payments', { ...preferences.get('open_payments'), [this.#key]: path });
    return { id: path.slice(path.lastIndexOf('/') + 1), path };
  }

  /** Of this record: another tab may have begun another payment since. */
  forget(path = this.path): void {
    if (!path || this.path !== path) return;
    const { [this.#key]: _, ...others } = preferences.get('open_payments') ?? {};
    preferences.set('open_payments', Object.keys(others).length > 0 ? others : undefined);
  }
}
