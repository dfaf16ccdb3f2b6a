// Reads advertisements by id and by advertiser, and maintains each user's favourites and seen advertisements.

import { callFunction } from '#platform/functions.ts';
import type { Stored } from '#wire/values.ts';
import { FirestorePath } from '../../data/FirestorePath.ts';
import { FirestoreService } from '../../data/FirestoreService.ts';
import { logIfFails } from '../../data/logFailure.ts';
import type { Page } from '../../data/Page.ts';
import { type Subscribable, subscribableOf } from '../../data/subscribable.ts';
import type { AppUser } from '../../models/AppUser.ts';
import { Campaign } from '../../models/Campaign.ts';
import { UsersRepo } from '../UsersRepo.ts';

/** Returns undefined if the advertisement does not exist. */
export async function getCampaign(campaignId: string): Promise<Campaign | undefined> {
  if (!campaignId) return undefined;
  return FirestoreService.instance.getDocumentSnapshot({
    path: FirestorePath.campaignDocument(campaignId),
    builder: (map) => Campaign.fromMap(map),
  });
}

export function getCampaignStream(campaignId: string | undefined): Subscribable<Campaign | undefined> {
  if (!campaignId) return subscribableOf(undefined);
  return FirestoreService.instance.getDocumentStream({
    path: FirestorePath.campaignDocument(campaignId),
    builder: (map) => Campaign.fromMap(map),
  });
}

type AdvertiserPageOptions = {
  isActive: boolean;
  /** Returns only expired advertisements. They are stored with `need_update: true`. */
  needUpdate?: true;
  limit?: number;
  next?: Stored[] | undefined;
};

/** Returns an advertiser's advertisements, newest first and without blocked ones. Every page but the last is full. */
export async function getUserCampaigns(
  advertiserUid: string,
  { isActive, needUpdate, limit = 10, next }: AdvertiserPageOptions,
): Promise<Page<Campaign>> {
  const items: Campaign[] = [];
  let cursor = next;
  do {
    const page = await FirestoreService.instance.getCollectionPage({
      path: 'campaigns',
      builder: (map) => Campaign.fromMap(map),
      queryBuilder(query) {
        const own = query.where('advertiser_uid', 'equal', advertiserUid).where('is_active', 'equal', isActive);
        return (needUpdate ? own.where('need_update', 'equal', true) : own).orderBy('date_time', 'descending');
      },
      limit: limit - items.length,
      next: cursor,
    });
    items.push(...page.items.filter(({ campaignStatus }) => campaignStatus !== 'blocked'));
    cursor = page.next;
  } while (cursor && items.length < limit);
  return { items, next: cursor };
}

/** Returns the user's favourite advertisements, except expired ones. */
export async function getUserCampaignsFavourites(uid: string): Promise<Campaign[]> {
  const { favouriteListings = [] } = (await UsersRepo.instance.getAppUser(uid)) ?? {};
  const favourites = await FirestoreService.instance.getCollectionListByIds({
    path: 'campaigns',
    builder: (map) => Campaign.fromMap(map),
    ids: favouriteListings,
  });
  return favourites.filter(({ needUpdate }) => !needUpdate);
}

export function addRemoveCampaignToFavorites(uid: string, campaignId: string, add: boolean): Promise<void> {
  const service = FirestoreService.instance;
  const favourite = { path: FirestorePath.userPath(uid), array: 'favourite_listings', data: [campaignId] };
  return add ? service.addItemInArrayInDocument(favourite) : service.removeSingleItemFromArrayInDocument(favourite);
}

export function removeAllCampaignsFromFavorites(uid: string): Promise<void> {
  return FirestoreService.instance.update({ path: FirestorePath.userPath(uid), data: { favourite_listings: [] } });
}

/**
 * If a user's document contains more seen advertisements than this, the oldest is removed before another one is added.
 * So the list can grow to 201.
 */
const maxSeenListings = 200;

/** Adds an advertisement to those that the user has seen, both in `user` and in the stored document. */
export async function markSeen(user: AppUser, campaignId: string): Promise<void> {
  const { uid, seenListings = [] } = user;
  if (!uid || seenListings.includes(campaignId)) return;
  const [oldest] = seenListings.length > maxSeenListings ? seenListings : [];
  user.seenListings = [...seenListings.filter((id) => id !== oldest), campaignId];
  user.markStored();
  if (oldest) await removeSeenCampaign(uid, oldest);
  await addSeenCampaigns(uid, campaignId);
}

/** Increases the view count of an advertisement. */
export function addSeenToTheCampaign(campaignId: string): Promise<void> {
  const counted = callFunction('europe-west3', 'seenListings', { campaign_id: campaignId }).then(() => {});
  return logIfFails(FirestorePath.campaignDocument(campaignId), counted);
}

export function addSeenCampaigns(uid: string, campaignId: string): Promise<void> {
  const path = FirestorePath.userPath(uid);
  const seen = { path, array: 'seen_listings', data: [campaignId] };
  return logIfFails(path, FirestoreService.instance.addItemInArrayInDocument(seen));
}

export function removeSeenCampaign(uid: string, campaignId: string): Promise<void> {
  const path = FirestorePath.userPath(uid);
  const seen = { path, array: 'seen_listings', data: [campaignId] };
  return logIfFails(path, FirestoreService.instance.removeSingleItemFromArrayInDocument(seen));
}
