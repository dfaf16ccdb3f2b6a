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

/** By their names, Saudi Arabia first. What is looked for can be a name in either language, or a dial code. */
export function findCountries(text = ''): Country[] {
  const wanted = plain(getEnglishNumbersFromArabic(text));
  return countries
    .filter(({ code = '', dialCode }) =>
      [names.ar.of(code), names.en.of(code), code, dialCode].some((name = '') => plain(name).includes(wanted)),
    )
    .sort((a, b) => Number(b === saudiArabia) - Number(a === saudiArabia) || byName(a, b));
}

const byName = (a: Country, b: Country) => countryName(a).localeCompare(countryName(b), language.code);

/** Without what people leave out when they type: marks over letters, and the forms of the alef. */
const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').replace(/ة/g, 'ه').trim().toLowerCase();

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
