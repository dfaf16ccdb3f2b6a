import { DistrictAveragePrice } from './DistrictAveragePrice.ts';
import { lenientNumber, nested, nestedList, text } from './fields.ts';
import { record } from './record.ts';
import { TopicRatings } from './TopicRatings.ts';

/** Of a district that nobody has rated. One that was rated can still be without some of them. */
const unrated = { electricityWater: 0, internet: 0, streets: 0, medical: 0, educational: 0 };

export class District extends record({
  id: text('id').fromDocumentId().onlyRead(),
  districtAr: text('district_ar'),
  districtEn: text('district_en'),
  regionAr: text('region_ar'),
  regionEn: text('region_en'),
  countryAr: text('country_ar'),
  countryEn: text('country_en'),
  /** Absent while nobody can have rated it: the district is not stored yet. */
  rating: lenientNumber('rating').readsAs(0).writesAs(0),
  averagePrices: nestedList('average_prices', () => DistrictAveragePrice).readsAs([]),
  propertiesAvgRating: nested('properties_avg_rating', () => TopicRatings).or(() => new TopicRatings(unrated)),
}) {
  /** In whole stars, as people read it above the map and on its page. */
  get stars(): number {
    return Math.round(this.rating ?? 0);
  }

  /** Where nothing has a name there is no district: it could not be found again. */
  get isNamed(): boolean {
    return [this.districtEn, this.regionEn, this.countryEn].every((name) => name?.trim());
  }
}
