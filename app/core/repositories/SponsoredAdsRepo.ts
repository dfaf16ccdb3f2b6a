// Paid ads that businesses book for a number of days.

import { editPicture } from '#platform/pictures.ts';
import { dayPriceKeys, type SponsoredAdsType } from '#wire/fees.ts';
import { type GeoPoint, Timestamp } from '#wire/values.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import type { OnProgress } from '../data/progress.ts';
import { requestNumber } from '../data/requestNumber.ts';
import { searchPage } from '../data/searchPage.ts';
import { tryStoreRecord } from '../data/storeRecord.ts';
import { uploadSingleTo } from '../data/uploads.ts';
import type { PickedFile } from '../models/PickedFile.ts';
import { SponsoredAds } from '../models/SponsoredAds.ts';

/** An ad type without a price cannot be ordered. */
type PricesPerDay = Partial<Record<SponsoredAdsType, number>>;

/** Default radius of the search for ads near a place. */
export const adRadiusInKm = 5;

export class SponsoredAdsRepo {
  static readonly instance = new SponsoredAdsRepo();

  /** Returns the prices in riyals. Throws if none is configured. */
  getPricesPerDay(): Promise<PricesPerDay> {
    return FirestoreService.instance.getDocumentSnapshot({
      path: 'configurations/sponsored_ads_price',
      builder: (map) => {
        const prices = Object.entries(dayPriceKeys).flatMap(([type, key]) =>
          typeof map?.[key] === 'number' ? [[type, map[key]]] : [],
        );
        if (prices.length === 0) throw new TypeError('No kind of ad has a price.');
        return Object.fromEntries(prices);
      },
    });
  }

  /** Returns the running ads of a type. With `place`, only nearby ads, nearest first. Undefined if the search fails. */
  async getSponsoredAdsFromLatLng(
    place: GeoPoint | undefined,
    type: SponsoredAdsType,
    kilometres = adRadiusInKm,
  ): Promise<SponsoredAds[] | undefined> {
    const now = Date.now() / 1000;
    const parameters = {
      facetFilters: ['is_active:true', 'is_approved:true'],
      numericFilters: [`start_showing_date._seconds <= ${now}`, `end_showing_date._seconds >= ${now}`],
      hitsPerPage: 1000,
      ...(place && { aroundLatLng: `${place.latitude},${place.longitude}`, aroundRadius: 1000 * kilometres }),
    };
    const { items, hasFailed } = await searchPage('sponsored_ads', parameters, (hit) => SponsoredAds.fromMap(hit));
    return hasFailed ? undefined : items.filter(({ sponsoredAdsType }) => sponsoredAdsType === type);
  }

  /** Uploads the only file in `files`, if any, and returns its URL. */
  uploadSponsoredAdsImage(
    files: PickedFile[],
    adId: string,
    uid: string,
    progress?: OnProgress,
  ): Promise<string | undefined> {
    return uploadSingleTo(`users/${uid}/sponsored_ads/${adId}/images`, files, progress);
  }

  /** Uploads the picked images and stores the ad for review by an administrator. Returns whether it was stored. */
  async createNewSponsoredAds(ad: SponsoredAds, progress?: OnProgress): Promise<boolean> {
    const { userId, pickedImages, sponsoredAdsType } = ad;
    if (!userId) return false;
    return tryStoreRecord('sponsored_ads', ad, {
      prepare: async (id) => {
        const images = sponsoredAdsType === 'TopMap' ? await Promise.all(pickedImages.map(resizeForMap)) : pickedImages;
        return { imageUrl: await this.uploadSponsoredAdsImage(images, id, userId, progress), pickedImages: [] };
      },
      initialValues: async () => ({ campaignNumber: await requestNumber('sponsoredAd'), dateTime: Timestamp.now() }),
    });
  }
}

/** The resized copy of each picked image. Retries use the same copy, so that it is not uploaded again. */
const resizedImages = new WeakMap<PickedFile, PickedFile>();

/** Shrinks the picture of an ad above the map, because every user downloads it. */
async function resizeForMap(picture: PickedFile): Promise<PickedFile> {
  const resized =
    resizedImages.get(picture) ??
    new File([await editPicture(picture, { maxWidth: 240, quality: 0.8 })], picture.name, { type: 'image/jpeg' });
  resizedImages.set(picture, resized);
  return resized;
}
