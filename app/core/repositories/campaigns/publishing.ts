// Publishes, edits and withdraws advertisements. The caller's record is updated only after a successful write. After a
// failure, it is unchanged and still contains the picked files.

import { ArrayUnion, hasErrorCode, type Path, type Write } from '#wire/documents.ts';
import { type StoredMap, Timestamp } from '#wire/values.ts';
import { AuthService } from '../../data/AuthService.ts';
import { FirestorePath } from '../../data/FirestorePath.ts';
import { FirestoreService } from '../../data/FirestoreService.ts';
import { trySucceeds } from '../../data/logFailure.ts';
import type { OnProgress } from '../../data/progress.ts';
import { requestNumber } from '../../data/requestNumber.ts';
import { applyStored, tryStoreRecord } from '../../data/storeRecord.ts';
import type { Campaign } from '../../models/Campaign.ts';
import type { FinancialMovement } from '../../models/FinancialMovement.ts';
import { UsersRepo } from '../UsersRepo.ts';
import { applyAnswers, changesOf, documentOf, type RemovePrivateAnswers } from './answers.ts';
import { prepareCommissionUpdate } from './commissionUpdate.ts';
import { addClassicMedia, addFormMedia, addTitleDeed, storeClassicMedia } from './pickedMedia.ts';

interface PublishOptions {
  progress?: OnProgress;
  removePrivateAnswers?: RemovePrivateAnswers;
}

/**
 * Stores an advertisement for review by an administrator. Returns false if it was not stored. If its category has no
 * form, use `createNewOldCampaign`.
 */
export function createNewCampaign(
  campaign: Campaign,
  { progress, removePrivateAnswers }: PublishOptions = {},
): Promise<Campaign | false> {
  return publish(campaign, true, async (draft) => {
    removePrivateAnswers?.(draft);
    applyAnswers(draft);
    await addFormMedia(draft, progress);
    Object.assign(draft, { isNew: true, campaignStatus: 'published', isActive: false, status: 'pending' });
  });
}

/**
 * Publishes an "old" advertisement, whose category has no form. No administrator has to approve it. Returns false if it
 * was not stored.
 */
export function createNewOldCampaign(
  campaign: Campaign,
  { progress, removePrivateAnswers }: PublishOptions = {},
): Promise<Campaign | false> {
  return publish(campaign, false, async (draft, uid) => {
    removePrivateAnswers?.(draft);
    const user = await UsersRepo.instance.getAppUser(uid);
    draft.isQeshOffer = user?.qeshOffers ?? false;
    await storeClassicMedia(draft, progress);
    Object.assign(draft, { campaignType: draft.campaignType ?? 'normal', campaignStatus: 'published' });
  });
}

/** Returns whether everything was stored. If the category has no form, use `updateOldCampaign`. */
export function updateCampaign(campaign: Campaign, progress?: OnProgress): Promise<boolean> {
  return storeEdit(campaign, (draft) => {
    applyAnswers(draft);
    return addFormMedia(draft, progress);
  });
}

/** Updates an "old" advertisement, whose category has no form. Returns whether everything was stored. */
export function updateOldCampaign(campaign: Campaign, progress?: OnProgress): Promise<boolean> {
  return storeEdit(campaign, (draft) => addClassicMedia(draft, progress));
}

/** Reserves days of a daily rental and keeps days added on another phone. Returns whether they were stored. */
export function addReservedDays(campaignId: string, days: readonly Timestamp[]): Promise<boolean> {
  const path = FirestorePath.campaignDocument(campaignId);
  const data = { rent_daily_values: new ArrayUnion([...days]), last_edit_date_time: Timestamp.now() };
  return trySucceeds(path, () => FirestoreService.instance.update({ path, data }));
}

/** Stores the number and the picture of the title deed for verification. Returns whether everything was stored. */
export function updateCampaignBuildingVerification(campaign: Campaign, progress?: OnProgress): Promise<boolean> {
  // Always write this key, because a query for false does not find documents without it.
  return storeEdit(campaign, (draft) => addTitleDeed(draft, progress), { verified_building_is_confirmed: false });
}

/** Takes the advertisement off the market but keeps its document. Returns whether the update succeeded. */
export function deleteCampaign(campaign: Campaign): Promise<boolean> {
  return takeOffMarket(campaign, (write) => FirestoreService.instance.writeTogether([write]));
}

/**
 * Takes the advertisement off the market after a deal and records the fee that the advertiser owes, in one transaction.
 * If another tab has already recorded the same deal, the fee is not added again.
 */
export function endCampaign(campaign: Campaign, fee: FinancialMovement): Promise<boolean> {
  const uid = AuthService.instance.signedInUid();
  return takeOffMarket(campaign, async (write) => {
    const tryRecordDeal = async (deal: number) => {
      // The id contains the date, because a renewed advertisement has a new date and can lead to a new deal.
      const id = `${campaign.id}at${campaign.dateTime?.toMillis()}deal${deal}`;
      const path = FirestorePath.financialMovementDocument(uid, id);
      const data = fee.copy({ id, dateTime: Timestamp.now() }).toMap();
      try {
        await FirestoreService.instance.writeTogether([write, { kind: 'create', path, data }]);
        return true;
      } catch (error) {
        if (!hasErrorCode(error, 'exists')) throw error;
        // A fee with this id exists. If the advertisement is still on the market, the fee belongs to an earlier deal:
        // return false to try the next number. Otherwise, this deal has already been recorded.
        return !(await isOnMarket(write.path));
      }
    };
    // Skip the numbers of earlier deals. There are some if the advertisement has returned to the market.
    let deal = 1;
    while (!(await tryRecordDeal(deal))) deal++;
  });
}

const isOnMarket = (path: Path): Promise<boolean> =>
  FirestoreService.instance.getDocumentSnapshot({ path, builder: (map) => map?.is_active === true });

async function takeOffMarket(campaign: Campaign, store: (write: Write) => Promise<void>): Promise<boolean> {
  if (!campaign.id) return false;
  const path = FirestorePath.campaignDocument(campaign.id);
  const lastEditDateTime = Timestamp.now();
  return trySucceeds(path, async () => {
    await store(suspensionWrite(path, lastEditDateTime));
    const stored = {
      campaignStatus: 'suspended',
      isActive: false,
      publishedFromQesh: false,
      lastEditDateTime,
    } as const;
    applyStored(campaign, stored);
  });
}

const suspensionWrite = (path: Path, now: Timestamp): Write => ({
  kind: 'update',
  path,
  data: {
    campaign_status: 'suspended',
    is_active: false,
    published_from_qesh: false,
    last_edit_date_time: now,
  },
});

async function publish(
  campaign: Campaign,
  hasForm: boolean,
  complete: (draft: Campaign, uid: string) => Promise<void>,
): Promise<Campaign | false> {
  const uid = AuthService.instance.currentUserUid();
  if (!uid) return false;
  const isStored = await tryStoreRecord<Campaign>('campaigns', campaign, {
    async prepare(id) {
      const draft = campaign.copy({ id });
      await complete(draft, uid);
      return Object.assign(draft, { hasThumbnail: Boolean(draft.thumbnailURL), publishedFromQesh: false });
    },
    async initialValues() {
      const now = Timestamp.now();
      return { campaignNumber: await requestNumber('campaign'), dateTime: now, lastEditDateTime: now };
    },
    toMap: (draft, since) => (since ? changesOf(draft, since) : documentOf(draft)),
    // A page reload discards the picked files. If a retry then updated the stored advertisement, the default image
    // would replace its pictures.
    skipsUpdateAfterReload: true,
    // Withdraw the stored advertisement and create a new one if `is_new` (whether the category has a form) has changed,
    // because this key cannot be updated.
    withdraw({ is_new: hadForm, campaign_status: status }, path) {
      if (Boolean(hadForm) === hasForm) return undefined;
      // The services refuse to change the status of a blocked advertisement.
      return status === 'blocked' ? [] : [suspensionWrite(path, Timestamp.now())];
    },
  });
  return isStored && campaign;
}

async function storeEdit(
  campaign: Campaign,
  complete: (draft: Campaign) => Promise<void>,
  alwaysWritten: StoredMap = {},
): Promise<boolean> {
  if (!campaign.id) return false;
  const path = FirestorePath.campaignDocument(campaign.id);
  const draft = campaign.copy();
  return trySucceeds(path, async () => {
    await complete(draft);
    const edited = markEdited(draft);
    const storeCommission = await prepareCommissionUpdate(draft);
    await FirestoreService.instance.update({ path, data: { ...changesOf(draft), ...edited, ...alwaysWritten } });
    applyStored(campaign, draft);
    // If this fails, the next save finds the outdated commission and tries again.
    await storeCommission?.();
  });
}

/**
 * Sets the fields that every edit writes, and returns them under their stored keys. `changesOf` is not enough for them,
 * because it omits false if the document has no value yet.
 */
function markEdited(draft: Campaign): StoredMap {
  const hasThumbnail = Boolean(draft.thumbnailURL);
  const lastEditDateTime = Timestamp.now();
  Object.assign(draft, { hasThumbnail, lastEditDateTime, publishedFromQesh: false });
  return { has_thumbnail: hasThumbnail, last_edit_date_time: lastEditDateTime, published_from_qesh: false };
}
