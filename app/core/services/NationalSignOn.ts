// The national sign-on: people show on another site who they are, and the app hears of it.

import { identity } from '#platform/identity.ts';
import { askForSignOnSite, type SignOnSite } from '#platform/signOn.ts';
import { untilSeen } from '#platform/untilSeen.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { AppProviderUser } from '../models/AppProviderUser.ts';
import { NafazUserModel } from '../models/NafazUserModel.ts';
import { ProviderRepo } from '../repositories/ProviderRepo.ts';
import { DynamicLinkService } from './DynamicLinkService.ts';
import { FeedbackService } from './FeedbackService.tsx';
import { SettingsProvider } from './SettingsProvider.ts';

export type SignOnOutcome =
  /** The signature proves the sign-on to the services. */
  | { kind: 'signed-on'; person: NafazUserModel; signature: string }
  /** Refused when it could not begin, run out when nobody signed on in time. */
  | { kind: 'refused' | 'run-out' | 'cancelled' };

/** One attempt. */
export interface SignOn {
  /** The page is there to open, or there is none. */
  readonly begun: Promise<unknown>;
  readonly outcome: Promise<SignOnOutcome>;
  cancel(): void;
}

const pause = 5_000;
const mostReads = 30;

export class NationalSignOn {
  static readonly instance = new NationalSignOn();

  private latest: SignOn | undefined;

  /**
   * Opens the sign-on page in a window of its own, so it has to be called within the tap. There is one attempt at a time:
   * the next one ends it, and so does anybody who signs in or out.
   */
  start(): SignOn {
    this.latest?.cancel();
    this.latest = new Attempt();
    return this.latest;
  }

  /** Lets the signed-in person prove who they are, and says what came of it. If they never do, nothing is said. */
  async verifyAccount(): Promise<void> {
    const { uid } = identity;
    const outcome = await this.start().outcome;
    if (outcome.kind === 'cancelled' || outcome.kind === 'run-out') return;
    const isVerified = outcome.kind === 'signed-on' && (await storeIdentity(uid, outcome.person.userid));
    FeedbackService.instance.showErrorRawSnackBar({
      ...(isVerified
        ? { title: 'your_account_is_verified', color: 'action' }
        : { title: 'verification_wrong', description: 'something_wrong_msg' }),
      durationInSecond: 5,
    });
  }
}

class Attempt implements SignOn {
  readonly begun: Promise<unknown>;
  readonly outcome: Promise<SignOnOutcome>;
  private end!: (outcome: SignOnOutcome) => void;
  private isCancelled = false;

  constructor() {
    this.outcome = new Promise((resolve) => {
      this.end = resolve;
    });
    const { uid } = identity;
    const stopListening = identity.listen(() => identity.uid !== uid && this.cancel());
    void this.outcome.then(stopListening);
    const site = askForSignOnSite();
    this.begun = site.catch(() => {});
    void this.run(site);
  }

  cancel(): void {
    this.isCancelled = true;
    this.end({ kind: 'cancelled' });
  }

  private async run(site: Promise<SignOnSite>): Promise<void> {
    void DynamicLinkService.instance.launchWhenKnown(site.then(({ url }) => (this.isCancelled ? undefined : url)));
    try {
      const { signature } = await site;
      this.end(await this.waitFor(signature));
    } catch {
      this.end({ kind: 'refused' });
    }
  }

  private async waitFor(signature: string): Promise<SignOnOutcome> {
    for (let reads = 0; reads < mostReads; reads++) {
      await untilSeen({ pause });
      if (this.isCancelled) break;
      // A read that fails is one of many.
      const person = await findPerson(signature).catch(() => undefined);
      if (person) return { kind: 'signed-on', person, signature };
    }
    return { kind: 'run-out' };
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

/** Answers whether it stands in the person's document. */
async function storeIdentity(uid: string | undefined, nafazUserId: string | undefined): Promise<boolean> {
  if (!nafazUserId || !(await ProviderRepo.instance.updateProviderData(new AppProviderUser({ uid, nafazUserId }))))
    return false;
  SettingsProvider.instance.showStored(uid, { nafazUserId });
  return true;
}
