// The national sign-on: users prove their identity on an external site, and the app polls for the result.

import { identity } from '#platform/identity.ts';
import { tabPreferences } from '#platform/preferences.ts';
import { askForSignOnSite } from '#platform/signOn.ts';
import { whenVisible } from '#platform/whenVisible.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { AppProviderUser } from '../models/AppProviderUser.ts';
import { NafazUserModel } from '../models/NafazUserModel.ts';
import { ProviderRepo } from '../repositories/ProviderRepo.ts';
import { DynamicLinkService } from './DynamicLinkService.ts';
import { FeedbackService } from './FeedbackService.tsx';
import { SettingsProvider } from './SettingsProvider.ts';

/** The person who has proved their identity on the sign-on site. The services use `signature` to check this. */
export type SignedOn = { kind: 'signed-on'; person: NafazUserModel; signature: string };

type SignOnOutcome =
  | SignedOn
  /** 'failed': the sign-on page could not be opened. 'timed-out': the user did not finish in time. */
  | { kind: 'failed' | 'timed-out' | 'cancelled' };

/** An attempt of the user to prove their identity on the sign-on site. */
export interface SignOn {
  /** Resolves when the address of the sign-on page is known or could not be loaded. Never rejects. */
  readonly started: Promise<unknown>;
  readonly outcome: Promise<SignOnOutcome>;
  cancel(): void;
}

const pollIntervalMs = 5_000;
const maxPolls = 30;

export class NationalSignOn {
  static readonly instance = new NationalSignOn();

  private currentAttempt: SignOn | undefined;

  /**
   * Opens the sign-on page in a new window. Must be called directly in a tap handler, otherwise browsers block the
   * window. The attempt is cancelled if another one starts or the signed-in user changes.
   */
  start(): SignOn {
    this.currentAttempt?.cancel();
    this.currentAttempt = new SignOnAttempt();
    return this.currentAttempt;
  }

  /**
   * Continues an attempt that was interrupted by a page reload. Mobile browsers can discard the tab while the user
   * signs on in another app, and reload it later. Returns undefined if there is no attempt to continue.
   */
  resume(): SignOn | undefined {
    const stored = tabPreferences.get('sign_on');
    if (!stored || stored.uid !== identity.uid) return undefined;
    this.currentAttempt?.cancel();
    this.currentAttempt = new SignOnAttempt(stored.signature);
    return this.currentAttempt;
  }

  /** Deletes the stored attempt, so that it is not resumed after a page reload. */
  forget(): void {
    tabPreferences.set('sign_on', undefined);
  }

  /** Called when the app starts. Continues a verification that was interrupted by a page reload. */
  async resumeVerification(): Promise<void> {
    const signOn = identity.uid && this.resume();
    if (signOn) await this.verifyAccount(signOn);
  }

  /** Verifies the signed-in user's identity and shows the outcome, unless the attempt is cancelled or times out. */
  async verifyAccount(signOn = this.start()): Promise<void> {
    const { uid } = identity;
    const outcome = await signOn.outcome;
    if (outcome.kind === 'cancelled' || outcome.kind === 'timed-out') return;
    const isVerified = outcome.kind === 'signed-on' && (await storeIdentity(uid, outcome));
    this.forget();
    FeedbackService.instance.showErrorRawSnackBar({
      ...(isVerified
        ? { title: 'your_account_is_verified', color: 'action' }
        : { title: 'verification_wrong', description: 'something_wrong_msg' }),
      durationInSecond: 5,
    });
  }
}

class SignOnAttempt implements SignOn {
  readonly started: Promise<unknown>;
  readonly outcome: Promise<SignOnOutcome>;
  private resolveOutcome!: (outcome: SignOnOutcome) => void;
  private isCancelled = false;

  /** Opens the sign-on page. To continue an earlier attempt instead, pass the `signature` that identifies it. */
  constructor(signature?: string) {
    this.outcome = new Promise((resolve) => {
      this.resolveOutcome = resolve;
    });
    const { uid } = identity;
    const stopListening = identity.listen(() => identity.uid !== uid && this.cancel());
    void this.outcome.then(({ kind }) => {
      stopListening();
      if (kind !== 'signed-on') NationalSignOn.instance.forget();
    });
    const begun = signature === undefined ? this.openSignOnPage() : Promise.resolve(signature);
    this.started = begun.catch(() => {});
    void this.run(begun, signature === undefined ? pollIntervalMs : 0);
  }

  cancel(): void {
    this.isCancelled = true;
    this.resolveOutcome({ kind: 'cancelled' });
  }

  private async openSignOnPage(): Promise<string> {
    const site = askForSignOnSite();
    void DynamicLinkService.instance.launchPendingUrl(site.then(({ url }) => (this.isCancelled ? undefined : url)));
    const { signature } = await site;
    if (!this.isCancelled) tabPreferences.set('sign_on', { signature, uid: identity.uid });
    return signature;
  }

  private async run(signature: Promise<string>, firstDelayMs: number): Promise<void> {
    try {
      this.resolveOutcome(await this.pollForPerson(await signature, firstDelayMs));
    } catch {
      this.resolveOutcome({ kind: 'failed' });
    }
  }

  private async pollForPerson(signature: string, firstDelayMs: number): Promise<SignOnOutcome> {
    for (let polls = 0; polls < maxPolls; polls++) {
      await whenVisible({ delayMs: polls === 0 ? firstDelayMs : pollIntervalMs });
      if (this.isCancelled) break;
      // Ignore a failed request, because the next poll follows soon.
      const person = await findPerson(signature).catch(() => undefined);
      if (person) return { kind: 'signed-on', person, signature };
    }
    return { kind: 'timed-out' };
  }
}

async function findPerson(signature: string): Promise<NafazUserModel | undefined> {
  const [person] = await FirestoreService.instance.getCollectionListWithCondition({
    path: 'elm',
    builder: (map) => NafazUserModel.fromMap(map),
    queryBuilder: (query) => query.where('signature', 'equal', signature),
  });
  return person;
}

/** Stores the identity in the user's document. Returns whether that succeeded. */
async function storeIdentity(uid: string | undefined, { person }: SignedOn): Promise<boolean> {
  const { userid: nafazUserId } = person;
  const user = new AppProviderUser({ uid, nafazUserId });
  if (!nafazUserId || !(await ProviderRepo.instance.updateProviderData(user))) return false;
  SettingsProvider.instance.applyStoredValues(uid, { nafazUserId });
  return true;
}
