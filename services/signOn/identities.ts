// Whom the national sign-on knows, as it tells others of them.

import { randomInt, randomUUID } from 'node:crypto';
import type { StoredMap } from '#wire/values.ts';

/** In Arabic and in English. */
type Name = [string, string];

const firstNames: [...Name, gender: string][] = [
  ['نايف', 'Naif', 'Male'],
  ['ريان', 'Rayan', 'Male'],
  ['طلال', 'Talal', 'Male'],
  ['لمى', 'Lama', 'Female'],
  ['جود', 'Joud', 'Female'],
  ['شهد', 'Shahad', 'Female'],
];
const fathers: Name[] = [
  ['عبد الله', 'Abd Allah'],
  ['عبد العزيز', 'Abd Alaziz'],
  ['عبد الرحمن', 'Abd Alrahman'],
];
const grandfathers: Name[] = [
  ['سعود', 'Saud'],
  ['إبراهيم', 'Ibrahim'],
  ['صالح', 'Saleh'],
];
const families: Name[] = [
  ['الشمري', 'Alshammari'],
  ['الدوسري', 'Aldossary'],
  ['المالكي', 'Almalki'],
  ['الجهني', 'Aljuhani'],
];

/** Somebody who was never here before. */
export function newCitizen(): StoredMap {
  const first = oneOf(firstNames);
  const names = [first, oneOf(fathers), oneOf(grandfathers), oneOf(families)] as const;
  const [, father, grandfather, family] = names;
  const now = new Date();
  const born = inBothCalendars(yearsFrom(now, -randomInt(20, 65)));
  const issued = inBothCalendars(yearsFrom(now, -3));
  const expires = inBothCalendars(yearsFrom(now, 7));
  // The people of a new marketplace have the numbers below.
  const userid = `${randomInt(1_100_000_000, 2_000_000_000)}`;
  const seconds = Math.floor(now.getTime() / 1000);
  return {
    sub: userid,
    userid,
    arabicName: names.map(([arabic]) => arabic).join(' '),
    arabicFirstName: first[0],
    arabicFatherName: father[0],
    arabicGrandFatherName: grandfather[0],
    arabicFamilyName: family[0],
    englishName: names.map(([, english]) => english).join(' '),
    englishFirstName: first[1],
    englishFatherName: father[1],
    englishGrandFatherName: grandfather[1],
    englishFamilyName: family[1],
    gender: first[2],
    dob: born.gregorian,
    dobHijri: born.hijri,
    nationality: 'Saudi Arabia',
    arabicNationality: 'العربية السعودية',
    nationalityCode: '113',
    idVersionNo: '1',
    issueLocationAr: 'الرياض',
    cardIssueDateGregorian: issued.gregorian,
    cardIssueDateHijri: issued.hijri,
    idExpiryDateGregorian: expires.gregorian,
    idExpiryDateHijri: expires.hijri,
    // Only those who come from abroad have a residence permit.
    iqamaExpiryDateGregorian: null,
    iqamaExpiryDateHijri: null,
    lang: 'ar',
    preferredLang: 'ar',
    assurance_level: '3',
    iss: 'national-sign-on',
    aud: 'vorlen',
    jti: randomUUID(),
    iat: seconds,
    nbf: seconds,
    exp: seconds + 600,
  };
}

function oneOf<T>(list: T[]): T {
  return list[randomInt(list.length)] as T;
}

function yearsFrom(date: Date, years: number): Date {
  return new Date(Date.UTC(date.getUTCFullYear() + years, randomInt(12), randomInt(1, 29)));
}

/** Such as "1990-05-14" and "1410-10-19". */
function inBothCalendars(date: Date) {
  const written = (calendar: string) => {
    const options = { calendar, timeZone: 'UTC', year: 'numeric', month: '2-digit', day: '2-digit' } as const;
    const parts = new Intl.DateTimeFormat('en', options).formatToParts(date);
    return ['year', 'month', 'day'].map((type) => parts.find((part) => part.type === type)?.value).join('-');
  };
  return { gregorian: written('gregory'), hijri: written('islamic-umalqura') };
}
