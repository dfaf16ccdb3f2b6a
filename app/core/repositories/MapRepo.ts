// Map data other than advertisements: the regions of the country, and the ratings and prices of its districts.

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

  /** Regions are cached until the app is closed. Returns an empty list if they cannot be loaded. */
  async getRegions(): Promise<Region[]> {
    const cachedRegions = AppCache.instance.getCachedObjects('regions');
    if (cachedRegions) return [...cachedRegions];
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
   * Returns the district at a point. Names that the maps service does not know are empty. The id and the ratings are
   * absent if the district is not stored in the database. Throws if the names cannot be loaded.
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
      // Return the district without ratings if these cannot be loaded.
      logFailure('districts_v2', error);
    }
    return district;
  }

  /** Returns the stored district with exactly these names, or undefined if there is none. */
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
   * Stores a district and returns its id. If another user has just stored the same district, returns the existing id.
   * Throws if the district has no names, because districts are looked up by name.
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

  /** Stores a rating and returns true, or throws. The services then update the district's averages. */
  async addDistrictRating(districtId: string, rating: DistrictRating): Promise<boolean> {
    if (!districtId) throw new TypeError('Only a stored district can be rated.');
    const { electricityWaterRating, internetRating, streetRating, medicalRating, educationalRating } = rating;
    const topicRatings = [electricityWaterRating, internetRating, streetRating, medicalRating, educationalRating];
    await storeRecord(FirestorePath.districtRatings(districtId), rating, {
      prepare: async () => ({
        autoAvgRating: topicRatings.reduce<number>((sum, stars = 0) => sum + stars, 0) / topicRatings.length,
      }),
      initialValues: async () => ({ dateTime: Timestamp.now() }),
    });
    return true;
  }

  /** Returns one page of ratings, newest first. */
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

  /** Returns the price per square metre in each half-year, in no particular order. */
  getDistrictAveragePrices(districtId: string): Promise<DistrictAveragePrice[]> {
    return FirestoreService.instance.getCollectionList({
      path: FirestorePath.districtAveragePrices(districtId),
      builder: (map, id) => DistrictAveragePrice.fromMap(map, id),
    });
  }

  /** Returns the width of the area that the map shows when it opens at the user's position, in kilometres. */
  async getZoomDistance(): Promise<number> {
    return 50;
  }
}
