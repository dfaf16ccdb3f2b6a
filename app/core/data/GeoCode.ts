// Reverse geocoding: the address of a point, and the names of its country, region, city and district.

import { addressesAt } from '#platform/maps.ts';
import { hasErrorCode, ServiceError } from '#wire/documents.ts';
import type { AddressComponent, FoundAddress, MapLanguage } from '#wire/maps.ts';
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

export interface Place {
  /** In the requested language. Absent if the maps service knows no address for the point, for example at sea. */
  address: string | undefined;
  /** Names of the country, region, city and district, as far as the maps service knows them. */
  names: GeoData;
}

type Names = Partial<Record<'country' | 'region' | 'city' | 'district', string>>;

export const GeoCode = {
  /**
   * Returns the names of the country, region, city and district at a point, in one language or in both by default.
   * Undefined if there are none. Throws if the maps service cannot be reached or refuses all requests. If it refuses
   * only one language, the names in that language are missing.
   */
  async getGeoCode(point: GeoPoint, language?: MapLanguage): Promise<GeoData | undefined> {
    const findAddresses = async (nameLanguage: MapLanguage) => {
      if (language && language !== nameLanguage) return undefined;
      return addressesAt(point, nameLanguage).catch((error) => {
        if (hasErrorCode(error, 'offline')) throw error;
        return undefined;
      });
    };
    const results = await Promise.all([findAddresses('ar'), findAddresses('en')]);
    if (!results.some(Boolean)) throw new ServiceError('failed', 'The names of this point could not be loaded.');
    const [ar, en] = results.map((found) => (found ? namesIn(found[0]?.address_components) : {}));
    return ar && en && inBothLanguages(ar, en);
  },

  /**
   * Returns the address of a point, and the names of its country, region, city and district. The address is in
   * `language`, the names are in both Arabic and English.
   *
   * Throws if the request in `language` fails. If only the other request fails, the names in the other language are
   * missing.
   */
  async getPlace(point: GeoPoint, language: MapLanguage): Promise<Place> {
    const findAddresses = (nameLanguage: MapLanguage) => {
      const found = addressesAt(point, nameLanguage);
      return nameLanguage === language ? found : found.catch((): FoundAddress[] => []);
    };
    const [ar, en] = await Promise.all([findAddresses('ar'), findAddresses('en')]);
    const names = (found: FoundAddress[]) => namesIn(found[0]?.address_components);
    return { address: addressLine({ ar, en }[language]), names: inBothLanguages(names(ar) ?? {}, names(en) ?? {}) };
  },
};

export const addressLine = ([best]: FoundAddress[]) => best?.formatted_address.replaceAll('Unnamed Road,', '');

const inBothLanguages = (ar: Names, en: Names): GeoData => ({
  countryAr: ar.country,
  countryEn: en.country,
  regionAr: ar.region,
  regionEn: en.region,
  cityAr: ar.city,
  cityEn: en.city,
  districtAr: ar.district,
  districtEn: en.district,
});

/** Returns undefined if no component names the place. */
function namesIn(components: AddressComponent[] = []): Names | undefined {
  const names: Names = {};
  for (const { long_name, types } of components) {
    if (types[0] === 'administrative_area_level_1') names.region = long_name;
    else if (types[1] === 'sublocality') names.district = long_name;
    else if (types[0] === 'country') names.country = long_name;
    else if (types[0] === 'locality') names.city = long_name;
  }
  if (names.district !== undefined) return names;
  // If there is no district nearby, the third component is the nearest town. Use the town as the district and the
  // region as the city.
  const [, , thirdComponent] = components;
  return thirdComponent && { ...names, district: thirdComponent.long_name, city: names.region };
}
