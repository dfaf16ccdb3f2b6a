import { DistrictAveragePrice } from './DistrictAveragePrice.ts';
import { lenientNumber, nested, nestedList, text } from './fields.ts';
import { record } from './record.ts';
import { TopicRatings } from './TopicRatings.ts';

/** Topic ratings of a district that nobody has rated. */
const unrated = { electricityWater: 0, internet: 0, streets: 0, medical: 0, educational: 0 };

export class District extends record({
  id: text('id').fromDocumentId().readOnly(),
  districtAr: text('district_ar'),
  districtEn: text('district_en'),
  regionAr: text('region_ar'),
  regionEn: text('region_en'),
  countryAr: text('country_ar'),
  countryEn: text('country_en'),
  /** Average rating. 0 or absent if nobody has rated the district. */
  rating: lenientNumber('rating').readsAs(0).writesAs(0),
  averagePrices: nestedList('average_prices', () => DistrictAveragePrice).readsAs([]),
  propertiesAvgRating: nested('properties_avg_rating', () => TopicRatings).or(() => new TopicRatings(unrated)),
}) {
  /** Average rating rounded to whole stars, as shown above the map and on the district page. */
  get stars(): number {
    return Math.round(this.rating ?? 0);
  }

  /** Whether all names that identify the district are known. Without them, it cannot be stored or rated. */
  get isNamed(): boolean {
    return [this.districtEn, this.regionEn, this.countryEn].every((name) => name?.trim());
  }
}
