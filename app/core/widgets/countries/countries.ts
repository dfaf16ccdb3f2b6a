// All countries with their two-letter codes and dial codes. Loaded only with the screens that need them.

import { type CountryCode, getCountries, getCountryCallingCode } from 'libphonenumber-js/min';
import { language } from '../../localization/language.ts';
import { getEnglishNumbersFromArabic } from '../../localization/numbers.ts';
import { Country } from '../../models/Country.ts';

const displayNames = {
  ar: new Intl.DisplayNames('ar', { type: 'region' }),
  en: new Intl.DisplayNames('en', { type: 'region' }),
};

const countries = getCountries().map(
  (code) => new Country({ code, name: displayNames.en.of(code) ?? code, dialCode: `+${getCountryCallingCode(code)}` }),
);

export const saudiArabia = countryOf('SA') as Country;

export function countryOf(code: string | undefined): Country | undefined {
  return countries.find((country) => country.code === code);
}

/** The country's name in the current language, whichever language it was stored in. */
export function countryName({ code, name }: Country): string {
  return (code && /^[A-Z]{2}$/.test(code) && displayNames[language.code].of(code)) || name || '';
}

/**
 * Additional search terms, mostly nationalities such as "Dutch". Without them, such a search would find nothing, or
 * show another country first.
 */
const aliases: Partial<Record<string, string>> = {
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

/**
 * Finds countries by their Arabic or English name, by nationality (such as "Dutch") or by dial code. Saudi Arabia and
 * matches in `aliases` come first.
 */
export function findCountries(text = ''): Country[] {
  const query = normalize(getEnglishNumbersFromArabic(text));
  const matchesQuery = (name = '') => ` ${normalize(name)}`.includes(` ${query}`);
  const comesFirst = ({ code = '' }: Country) => code === 'SA' || (query !== '' && matchesQuery(aliases[code]));
  const found = countries
    .filter(({ code = '', dialCode }) =>
      [displayNames.ar.of(code), displayNames.en.of(code), aliases[code], code, dialCode].some(matchesQuery),
    )
    .sort((a, b) => Number(comesFirst(b)) - Number(comesFirst(a)) || compareByName(a, b));
  // "Egyptian" and "مصري" begin like the country's name but end differently, so try again without the last letter.
  return found.length || query.length < 3 ? found : findCountries(query.slice(0, -1));
}

const compareByName = (a: Country, b: Country) => countryName(a).localeCompare(countryName(b), language.code);

/** Removes what people often leave out: diacritics, variants of the alef, punctuation and the Arabic article. */
const normalize = (text: string) =>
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
 * code, the result is `current` if it is one of them, and otherwise the largest country.
 */
export function parseDialCode(number: string, current: Country): { country: Country; rest: string } | undefined {
  const candidates = countries.filter(({ dialCode = '' }) => number.startsWith(dialCode));
  const country = candidates.find((candidate) => candidate.dialCode === current.dialCode)
    ? current
    : largestOf(candidates);
  return country && { country, rest: number.slice(country.dialCode?.length) };
}

const largestCountryCodes = new Set<string | undefined>([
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
const largestOf = (countries: Country[]) => countries.find(({ code }) => largestCountryCodes.has(code)) ?? countries[0];
