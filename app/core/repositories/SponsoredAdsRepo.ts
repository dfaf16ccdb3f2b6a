// Paid advertisements of businesses, shown for some days around a place on the map.

import { type GeoPoint, Timestamp } from '#wire/values.ts';
import type { SponsoredAdsType } from '../models/enumerations.ts';
import type { PickedFile } from '../models/PickedFile.ts';
import { SponsoredAds } from '../models/SponsoredAds.ts';
import { FirestoreService } from '../services/FirestoreService.ts';
import { logFailure } from '../services/logFailure.ts';
import { newNumber } from '../services/newNumber.ts';
import { searchPage } from '../services/searchPage.ts';
import { uploadAllTo } from '../services/uploads.ts';

/** In metres. */
const shownWithin = 5000;

export class SponsoredAdsRepo {
  static readonly instance = new SponsoredAdsRepo();

  /** Those of a kind that run now: around the place, or anywhere without one. None when the search fails. */
  async getSponsoredAdsFromLatLng(place: GeoPoint | undefined, type: SponsoredAdsType): Promise<SponsoredAds[]> {
    const now = Date.now() / 1000;
    const parameters = {
      facetFilters: ['is_active:true', 'is_approved:true', `sponsored_ads_type:${type}`],
      numericFilters: [`start_showing_date._seconds <= ${now}`, `end_showing_date._seconds >= ${now}`],
      hitsPerPage: 1000,
      ...(place && { aroundLatLng: `${place.latitude},${place.longitude}`, aroundRadius: shownWithin }),
    };
    return (await searchPage('sponsored_ads', parameters, (hit) => SponsoredAds.fromMap(hit))).items;
  }

  /** Of several, the last one counts. */
  async uploadSponsoredAdsImage(files: PickedFile[], adId: string, uid: string): Promise<string | undefined> {
    return (await uploadAllTo(`users/${uid}/sponsored_ads/${adId}/images`, files)).at(-1);
  }

  /** Answers whether the order is stored; if not, the record is as it was. The platform looks at it before it shows. */
  async createNewSponsoredAds(ad: SponsoredAds): Promise<boolean> {
    const { userId, pickedImages } = ad;
    if (!userId) return false;
    const reference = FirestoreService.instance.getNewDocumentReference('sponsored_ads');
    try {
      const stored = ad.copy({
        id: reference.id,
        imageUrl: await this.uploadSponsoredAdsImage(pickedImages, reference.id, userId),
        campaignNumber: await newNumber('sponsoredAd'),
        dateTime: Timestamp.now(),
        pickedImages: [],
      });
      await reference.set(stored.toMap());
      Object.assign(ad, stored);
    } catch (error) {
      logFailure(reference.path, error);
      return false;
    }
    ad.remember();
    return true;
  }
}
