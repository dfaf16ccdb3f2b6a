// Publishing, editing and taking off the market. The caller's record takes on what was stored only once it is: after a
// failure it is as it was, with the picked files still in it.

import { ArrayUnion, failedAs, type Path, type Write } from '#wire/documents.ts';
import { type StoredMap, Timestamp } from '#wire/values.ts';
import { AuthService } from '../../data/AuthService.ts';
import { FirestorePath } from '../../data/FirestorePath.ts';
import { FirestoreService } from '../../data/FirestoreService.ts';
import { succeeds } from '../../data/logFailure.ts';
import { newNumber } from '../../data/newNumber.ts';
import type { Progress } from '../../data/progress.ts';
import { storeNew, takeOn } from '../../data/storeRecord.ts';
import type { Campaign } from '../../models/Campaign.ts';
import type { FinancialMovement } from '../../models/FinancialMovement.ts';
import { UsersRepo } from '../UsersRepo.ts';
import { changesOf, documentOf, type LeaveOut, takeAnswers } from './answers.ts';
import { addClassicMedia, addFormMedia, addTitleDeed, storeClassicMedia } from './pickedMedia.ts';
import { prepareRepricing } from './repricing.ts';

interface Publishing {
  progress?: Progress;
  leaveOut?: LeaveOut;
}

/** Publishes an advertisement that was filled in through its category's form. The platform looks at it first. */
export function createNewCampaign(
  campaign: Campaign,
  { progress, leaveOut }: Publishing = {},
): Promise<Campaign | false> {
  return create(campaign, true, async (draft) => {
    leaveOut?.(draft);
    takeAnswers(draft);
    await addFormMedia(draft, progress);
    Object.assign(draft, { isNew: true, campaignStatus: 'published', isActive: false, status: 'pending' });
  });
}

/** Publishes an advertisement of the classic wizard. It is on the market at once. */
export function createNewOldCampaign(
  campaign: Campaign,
  { progress, leaveOut }: Publishing = {},
): Promise<Campaign | false> {
  return create(campaign, false, async (draft, uid) => {
    leaveOut?.(draft);
    const user = await UsersRepo.instance.getAppUser(uid);
    draft.isQeshOffer = user?.qeshOffers ?? false;
    await storeClassicMedia(draft, progress);
    Object.assign(draft, { campaignType: draft.campaignType ?? 'normal', campaignStatus: 'published' });
  });
}

/** Of an advertisement with a form. Answers whether all is stored. */
export function updateCampaign(campaign: Campaign, progress?: Progress): Promise<boolean> {
  return update(campaign, (draft) => {
    takeAnswers(draft);
    return addFormMedia(draft, progress);
  });
}

/** Of a classic advertisement. Answers whether all is stored. */
export function updateOldCampaign(campaign: Campaign, progress?: Progress): Promise<boolean> {
  return update(campaign, (draft) => addClassicMedia(draft, progress));
}

/** Of what is let by the day. Those that another phone has added meanwhile stay. Answers whether it is stored. */
export function addReservedDays(campaignId: string, days: readonly Timestamp[]): Promise<boolean> {
  const path = FirestorePath.campaignDocument(campaignId);
  const data = { rent_daily_values: new ArrayUnion([...days]), last_edit_date_time: Timestamp.now() };
  return succeeds(path, () => FirestoreService.instance.update({ path, data }));
}

/** Stores what the advertiser says and shows to prove the title deed. Answers whether all is stored. */
export function updateCampaignBuildingVerification(campaign: Campaign, progress?: Progress): Promise<boolean> {
  // Said aloud: whoever looks through the requests asks for those that are not confirmed.
  return update(campaign, (draft) => addTitleDeed(draft, progress), { verified_building_is_confirmed: false });
}

/** Takes it off the market; the document stays. Answers whether that is stored. */
export function deleteCampaign(campaign: Campaign): Promise<boolean> {
  return takeOff(campaign, (write) => FirestoreService.instance.writeTogether([write]));
}

/**
 * Takes it off the market after a deal, and notes what its advertiser owes for that: both are stored, or neither. A deal
 * that another tab has noted already is owed for once.
 */
export function endCampaign(campaign: Campaign, owed: FinancialMovement): Promise<boolean> {
  const uid = AuthService.instance.signedInUid();
  return takeOff(campaign, async (write) => {
    const isNoted = async (deal: number) => {
      // Renewing gives it another date.
      const id = `${campaign.id}at${campaign.dateTime?.toMillis()}deal${deal}`;
      const path = FirestorePath.financialMovementDocument(uid, id);
      const data = owed.copy({ id, dateTime: Timestamp.now() }).toMap();
      try {
        await FirestoreService.instance.writeTogether([write, { kind: 'create', path, data }]);
        return true;
      } catch (error) {
        if (!failedAs(error, 'exists')) throw error;
        return !(await isOnMarket(write.path));
      }
    };
    // The platform may have put it back on the market since, and another deal is another debt.
    for (let deal = 1; !(await isNoted(deal)); ) deal++;
  });
}

const isOnMarket = (path: Path): Promise<boolean> =>
  FirestoreService.instance.getDocumentSnapshot({ path, builder: (map) => map?.is_active === true });

async function takeOff(campaign: Campaign, store: (write: Write) => Promise<void>): Promise<boolean> {
  if (!campaign.id) return false;
  const path = FirestorePath.campaignDocument(campaign.id);
  const lastEditDateTime = Timestamp.now();
  return succeeds(path, async () => {
    await store(takingOff(path, lastEditDateTime));
    const stored = {
      campaignStatus: 'suspended',
      isActive: false,
      publishedFromQesh: false,
      lastEditDateTime,
    } as const;
    takeOn(campaign, stored);
  });
}

const takingOff = (path: Path, now: Timestamp): Write => ({
  kind: 'update',
  path,
  data: {
    campaign_status: 'suspended',
    is_active: false,
    published_from_qesh: false,
    last_edit_date_time: now,
  },
});

async function create(
  campaign: Campaign,
  hasForm: boolean,
  complete: (draft: Campaign, uid: string) => Promise<void>,
): Promise<Campaign | false> {
  const uid = AuthService.instance.currentUserUid();
  if (!uid) return false;
  const isStored = await storeNew<Campaign>('campaigns', campaign, {
    async complete(id) {
      const draft = campaign.copy({ id });
      await complete(draft, uid);
      return Object.assign(draft, { hasThumbnail: Boolean(draft.thumbnailURL), publishedFromQesh: false });
    },
    async begin() {
      const now = Timestamp.now();
      return { campaignNumber: await newNumber('campaign'), dateTime: now, lastEditDateTime: now };
    },
    toMap: (draft, since) => (since ? changesOf(draft, since) : documentOf(draft)),
    // Whoever has turned to a category of the other kind wants no advertisement in the former one.
    endingOf({ is_new: hadForm, campaign_status: status }, path) {
      if (Boolean(hadForm) === hasForm) return undefined;
      return status === 'blocked' ? [] : [takingOff(path, Timestamp.now())];
    },
  });
  return isStored && campaign;
}

async function update(
  campaign: Campaign,
  complete: (draft: Campaign) => Promise<void>,
  always: StoredMap = {},
): Promise<boolean> {
  if (!campaign.id) return false;
  const path = FirestorePath.campaignDocument(campaign.id);
  const draft = campaign.copy();
  return succeeds(path, async () => {
    await complete(draft);
    const edited = markEdited(draft);
    const reprice = await prepareRepricing(draft);
    await FirestoreService.instance.update({ path, data: { ...changesOf(draft), ...edited, ...always } });
    takeOn(campaign, draft);
    // When this fails, the next save finds the old commission again.
    await reprice?.();
  });
}

/** Answers the keys that every edit writes, whether they were another before or not. */
function markEdited(draft: Campaign): StoredMap {
  const hasThumbnail = Boolean(draft.thumbnailURL);
  const lastEditDateTime = Timestamp.now();
  Object.assign(draft, { hasThumbnail, lastEditDateTime, publishedFromQesh: false });
  return { has_thumbnail: hasThumbnail, last_edit_date_time: lastEditDateTime, published_from_qesh: false };
}
