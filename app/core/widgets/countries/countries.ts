// All countries with their dial codes, by their two letters. Loaded with the screens that need them.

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

/** In the present language, whichever the name was stored in. */
export function countryName({ code, name }: Country): string {
  return (code && /^[A-Z]{2}$/.test(code) && names[language.code].of(code)) || name || '';
}

/** What people here call themselves, where it begins like another country or like none. */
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

/**
 * By their names, Saudi Arabia first. What is looked for can be a name in either language, what its people are called, or
 * a dial code.
 */
export function findCountries(text = ''): Country[] {
  const wanted = plain(getEnglishNumbersFromArabic(text));
  const beginsSo = (name = '') => ` ${plain(name)}`.includes(` ${wanted}`);
  const comesFirst = ({ code = '' }: Country) => code === 'SA' || (wanted !== '' && beginsSo(alsoCalled[code]));
  const found = countries
    .filter(({ code = '', dialCode }) =>
      [names.ar.of(code), names.en.of(code), alsoCalled[code], code, dialCode].some(beginsSo),
    )
    .sort((a, b) => Number(comesFirst(b)) - Number(comesFirst(a)) || byName(a, b));
  // "Egyptian" and "مصري" begin like their country and end otherwise.
  return found.length || wanted.length < 3 ? found : findCountries(wanted.slice(0, -1));
}

const byName = (a: Country, b: Country) => countryName(a).localeCompare(countryName(b), language.code);

/** Without what people leave out when they type: marks over letters, the forms of the alef, signs and the article. */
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
 * The country that a number from outside names, as in "+966 50…", and the rest of the number. Of several with one dial
 * code it is the `present` one, if it is among them, or the largest.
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
