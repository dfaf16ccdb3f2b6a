// The names of the country, region, city and district around a point.

import { addressesAt } from '#platform/maps.ts';
import { ServiceError } from '#wire/documents.ts';
import type { AddressComponent, MapLanguage } from '#wire/maps.ts';
import type { GeoPoint } from '#wire/values.ts';

export type GeoData = {
  countryAr?: string | undefined;
  countryEn?: string | undefined;
  regionAr?: string | undefined;
  regionEn?: string | undefined;
  cityAr?: string | undefined;
  cityEn?: string | undefined;
  districtAr?: string | undefined;
  districtEn?: string | undefined;
};

type Names = Partial<Record<'country' | 'region' | 'city' | 'district', string>>;

export const GeoCode = {
  /** In one language, or in both. Absent when the point has no names, or nobody answers. */
  async getGeoCode(point: GeoPoint, language?: MapLanguage): Promise<GeoData | undefined> {
    const asked = (one: MapLanguage): Names | Promise<Names> =>
      language === undefined || language === one ? namesAt(point, one) : {};
    try {
      const [ar, en] = await Promise.all([asked('ar'), asked('en')]);
      return {
        countryAr: ar.country,
        countryEn: en.country,
        regionAr: ar.region,
        regionEn: en.region,
        cityAr: ar.city,
        cityEn: en.city,
        districtAr: ar.district,
        districtEn: en.district,
      };
    } catch {
      return undefined;
    }
  },
};

/** None when the service refuses to answer in this language; the other one may still do. */
async function namesAt(point: GeoPoint, language: MapLanguage): Promise<Names> {
  const addresses = await addressesAt(point, language).catch((error) => {
    if (error instanceof ServiceError && error.code !== 'offline') return undefined;
    throw error;
  });
  return addresses ? namesIn(addresses[0]?.address_components) : {};
}

function namesIn(components: AddressComponent[] = []): Names {
  const names: Names = {};
  for (const { long_name, types } of components) {
    if (types[0] === 'administrative_area_level_1') names.region = long_name;
    else if (types[1] === 'sublocality') names.district = long_name;
    else if (types[0] === 'country') names.country = long_name;
    else if (types[0] === 'locality') names.city = long_name;
  }
  if (names.district !== undefined) return names;
  // Where no district is marked, the third piece of the address names the place best.
  const [, , third] = components;
  if (!third) throw new RangeError('There is no name for this point.');
  return { ...names, district: third.long_name, city: names.region };
}
