// Paid advertisements of businesses, shown for some days around a place on the map.

import { editPicture } from '#platform/pictures.ts';
import { dayPrices, type SponsoredAdsType } from '#wire/fees.ts';
import { type GeoPoint, Timestamp } from '#wire/values.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { newNumber } from '../data/newNumber.ts';
import type { Progress } from '../data/progress.ts';
import { searchPage } from '../data/searchPage.ts';
import { storeNew } from '../data/storeRecord.ts';
import { uploadLastTo } from '../data/uploads.ts';
import type { PickedFile } from '../models/PickedFile.ts';
import { SponsoredAds } from '../models/SponsoredAds.ts';

/** A kind without a price cannot be ordered. */
type PricesPerDay = Partial<Record<SponsoredAdsType, number>>;

/** In kilometres. */
export const shownWithin = 5;

export class SponsoredAdsRepo {
  static readonly instance = new SponsoredAdsRepo();

  /** In riyals. Fails while none is set. */
  getPricesPerDay(): Promise<PricesPerDay> {
    return FirestoreService.instance.getDocumentSnapshot({
      path: 'configurations/sponsored_ads_price',
      builder: (map) => {
        const prices = Object.entries(dayPrices).flatMap(([type, key]) =>
          typeof map?.[key] === 'number' ? [[type, map[key]]] : [],
        );
        if (prices.length === 0) throw new TypeError('No kind of ad has a price.');
        return Object.fromEntries(prices);
      },
    });
  }

  /** Those of a kind that run now: around the place, the nearest first, or anywhere without one. Absent when the search fails. */
  async getSponsoredAdsFromLatLng(
    place: GeoPoint | undefined,
    type: SponsoredAdsType,
    kilometres = shownWithin,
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

  /** Of several, the last one counts. */
  uploadSponsoredAdsImage(
    files: PickedFile[],
    adId: string,
    uid: string,
    progress?: Progress,
  ): Promise<string | undefined> {
    return uploadLastTo(`users/${uid}/sponsored_ads/${adId}/images`, files, progress);
  }

  /** Uploads what was picked and stores the order. Answers whether it is stored. The platform looks at it before it shows. */
  async createNewSponsoredAds(ad: SponsoredAds, progress?: Progress): Promise<boolean> {
    const { userId, pickedImages, sponsoredAdsType } = ad;
    if (!userId) return false;
    return storeNew('sponsored_ads', ad, {
      complete: async (id) => {
        const images = sponsoredAdsType === 'TopMap' ? await Promise.all(pickedImages.map(forStrip)) : pickedImages;
        return { imageUrl: await this.uploadSponsoredAdsImage(images, id, userId, progress), pickedImages: [] };
      },
      begin: async () => ({ campaignNumber: await newNumber('sponsoredAd'), dateTime: Timestamp.now() }),
    });
  }
}

/** One for each picture, so that a second try sends the same ad. */
const forStrips = new WeakMap<PickedFile, PickedFile>();

/** The strip over the map shows it small, and everybody loads it when the map opens. */
async function forStrip(picture: PickedFile): Promise<PickedFile> {
  const small =
    forStrips.get(picture) ??
    new File([await editPicture(picture, { width: 240, quality: 0.8 })], picture.name, { type: 'image/jpeg' });
  forStrips.set(picture, small);
  return small;
}
