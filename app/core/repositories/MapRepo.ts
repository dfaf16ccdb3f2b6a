// What the maps show beside the advertisements: the regions of the country, and how its districts are rated and priced.

import { type GeoPoint, type Stored, Timestamp } from '#wire/values.ts';
import { AppCache } from '../data/AppCache.ts';
import { FirestorePath } from '../data/FirestorePath.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { GeoCode } from '../data/GeoCode.ts';
import { logFailure } from '../data/logFailure.ts';
import type { Page } from '../data/Page.ts';
import { storeRecord } from '../data/storeRecord.ts';
import { District } from '../models/District.ts';
import { DistrictAveragePrice } from '../models/DistrictAveragePrice.ts';
import { DistrictRating } from '../models/DistrictRating.ts';
import { Region } from '../models/Region.ts';

type EnglishNames = { countryEn: string; regionEn: string; districtEn: string };

export class MapRepo {
  static readonly instance = new MapRepo();

  /** Read once for as long as the app runs. None when they cannot be read. */
  async getRegions(): Promise<Region[]> {
    const known = AppCache.instance.getCachedObjects('regions');
    if (known) return [...known];
    try {
      const regions = await FirestoreService.instance.getCollectionList({
        path: 'regions',
        builder: (map) => Region.fromMap(map),
      });
      AppCache.instance.cacheObject('regions', regions);
      return [...regions];
    } catch (error) {
      logFailure('regions', error);
      return [];
    }
  }

  /**
   * With its id and rating when it is stored. Where nothing has a name, all names of the district are empty. Fails when
   * nobody answers.
   */
  async getDistrictFromLatLng(point: GeoPoint | undefined): Promise<District | undefined> {
    if (!point) return undefined;
    const names = await GeoCode.getGeoCode(point);
    const district = new District({
      districtAr: names?.districtAr ?? '',
      districtEn: names?.districtEn ?? '',
      regionAr: names?.regionAr ?? '',
      regionEn: names?.regionEn ?? '',
      countryAr: names?.countryAr ?? '',
      countryEn: names?.countryEn ?? '',
    });
    const { districtEn = '', regionEn = '', countryEn = '' } = district;
    if (!district.isNamed) return district;
    try {
      const stored = await this.checkIfDistrictExists({ districtEn, regionEn, countryEn });
      if (stored) {
        const { id, rating, propertiesAvgRating } = stored;
        Object.assign(district, { id, rating, propertiesAvgRating });
      }
    } catch (error) {
      // A name without stars is better than none.
      logFailure('districts_v2', error);
    }
    return district;
  }

  /** The stored district with exactly these names. */
  async checkIfDistrictExists({ countryEn, regionEn, districtEn }: EnglishNames): Promise<District | undefined> {
    const [district] = await FirestoreService.instance.getCollectionListWithCondition({
      path: 'districts_v2',
      builder: (map, id) => District.fromMap(map, id),
      queryBuilder: (query) =>
        query
          .where('country_en', 'equal', countryEn)
          .where('region_en', 'equal', regionEn)
          .where('district_en', 'equal', districtEn),
    });
    return district;
  }

  /**
   * Answers its id, or that of the same one which somebody else has stored in this moment. Fails for a district without
   * names: nobody could find it again.
   */
  async createDistrict(district: District): Promise<string> {
    if (!district.isNamed) throw new TypeError('A district without names cannot be stored.');
    try {
      return await FirestoreService.instance.addDocument({ path: 'districts_v2', data: district.toMap() });
    } catch (error) {
      const { countryEn = '', regionEn = '', districtEn = '' } = district;
      const stored = await this.checkIfDistrictExists({ countryEn, regionEn, districtEn }).catch(() => undefined);
      if (stored?.id) return stored.id;
      throw error;
    }
  }

  /** Answers true once it is stored; the district's averages follow by themselves. */
  async addDistrictRating(districtId: string, rating: DistrictRating): Promise<boolean> {
    if (!districtId) throw new TypeError('Only a stored district can be rated.');
    const { electricityWaterRating, internetRating, streetRating, medicalRating, educationalRating } = rating;
    const given = [electricityWaterRating, internetRating, streetRating, medicalRating, educationalRating];
    await storeRecord(FirestorePath.districtRatings(districtId), rating, {
      complete: async () => ({
        autoAvgRating: given.reduce<number>((sum, stars = 0) => sum + stars, 0) / given.length,
      }),
      begin: async () => ({ dateTime: Timestamp.now() }),
    });
    return true;
  }

  /** The newest first. */
  getDistrictRating(
    districtId: string,
    { limit = 20, next }: { limit?: number; next?: Stored[] | undefined } = {},
  ): Promise<Page<DistrictRating>> {
    return FirestoreService.instance.getCollectionPage({
      path: FirestorePath.districtRatings(districtId),
      builder: (map) => DistrictRating.fromMap(map),
      queryBuilder: (query) => query.orderBy('date_time', 'descending'),
      limit,
      next,
    });
  }

  async checkIfDistrictAlreadyRatedByUser(districtId: string, uid: string): Promise<boolean> {
    const ratings = await FirestoreService.instance.getCollectionListWithCondition({
      path: FirestorePath.districtRatings(districtId),
      builder: (_, id) => id,
      queryBuilder: (query) => query.where('reviewer_user_id', 'equal', uid),
      limit: 1,
    });
    return ratings.length > 0;
  }

  /** What a square metre cost in each half-year, in no order. */
  getDistrictAveragePrices(districtId: string): Promise<DistrictAveragePrice[]> {
    return FirestoreService.instance.getCollectionList({
      path: FirestorePath.districtAveragePrices(districtId),
      builder: (map, id) => DistrictAveragePrice.fromMap(map, id),
    });
  }

  /** How much of the country, in kilometres, shows around a person when the map opens there. */
  async getZoomDistance(): Promise<number> {
    return 50;
  }
}
