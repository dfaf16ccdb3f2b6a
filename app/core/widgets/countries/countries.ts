// All countries with their two-letter codes and dial codes. Loaded only with the screens that need them.

import { type CountryCode, getCountries, getCountryCallingCode } from 'libphonenumber-js/min';
import { language } from '../../localization/language.ts';
import { getEnglishNumbersFromArabic } from '../../localization/numbers.ts';
import { Country } from '../../models/Country.ts';

const names = {
  ar: new Intl.DisplayNames('ar', { type: 'region' }),
  en: new Intl.DisplayNames('en', { type: 'region' }),
};

const countries = getCountries().map(
  (code) => new Country({ code, name: names.en.of(code) ?? code, dialCode: `+${getCountryCallingCode(code)}` }),
);

export const saudiArabia = countryOf('SA') as Country;

export function countryOf(code: string | undefined): Country | undefined {
  return countries.find((country) => country.code === code);
}

/** The country's name in the current language, whichever language it was stored in. */
export function countryName({ code, name }: Country): string {
  return (code && /^[A-Z]{2}$/.test(code) && names[language.code].of(code)) || name || '';
}

/** More search terms, such as demonyms, for which the names alone would find no country or put another one first. */
const alsoCalled: Partial<Record<string, string>> = {
  AE: 'UAE',
  BD: 'Bengali',
  CN: 'صينية',
  FR: 'French فرنسية',
  GB: 'UK British English Great Britain بريطانية إنجليزية',
  IN: 'Indian هندية',
  LK: 'سيريلانكية',
  MM: 'Burmese برماوية',
  NL: 'Holland Dutch',
  PH: 'Filipino',
  SA: 'KSA',
  US: 'American أمريكية',
} satisfies { [code in CountryCode]?: string };

/** Finds countries by name in either language, by demonym or by dial code. Saudi Arabia comes first. */
export function findCountries(text = ''): Country[] {
  const wanted = plain(getEnglishNumbersFromArabic(text));
  const beginsSo = (name = '') => ` ${plain(name)}`.includes(` ${wanted}`);
  const comesFirst = ({ code = '' }: Country) => code === 'SA' || (wanted !== '' && beginsSo(alsoCalled[code]));
  const found = countries
    .filter(({ code = '', dialCode }) =>
      [names.ar.of(code), names.en.of(code), alsoCalled[code], code, dialCode].some(beginsSo),
    )
    .sort((a, b) => Number(comesFirst(b)) - Number(comesFirst(a)) || byName(a, b));
  // "Egyptian" and "مصري" begin like the country's name but end differently, so try again without the last letter.
  return found.length || wanted.length < 3 ? found : findCountries(wanted.slice(0, -1));
}

const byName = (a: Country, b: Country) => countryName(a).localeCompare(countryName(b), language.code);

/** Removes what people often leave out: diacritics, variants of the alef, punctuation and the Arabic article. */
const plain = (text: string) =>
  text
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .replace(/ة/g, 'ه')
    .trim()
    .replace(/(^| )ال/g, '$1')
    .toLowerCase();

/**
 * Splits an international number such as "+966 50…" into its country and the rest. If several countries share the dial
 * code, `present` is preferred, and otherwise the largest of them.
 */
export function readDialCode(number: string, present: Country): { country: Country; rest: string } | undefined {
  const named = countries.filter(({ dialCode = '' }) => number.startsWith(dialCode));
  const country = named.find((one) => one.dialCode === present.dialCode) ? present : mainOf(named);
  return country && { country, rest: number.slice(country.dialCode?.length) };
}

const largest = new Set<string | undefined>([
  'US',
  'RU',
  'GB',
  'IT',
  'NO',
  'FI',
  'MA',
  'AU',
  'FR',
] satisfies CountryCode[]);
const mainOf = (countries: Country[]) => countries.find(({ code }) => largest.has(code)) ?? countries[0];
