// The simulated people who can use the national sign-on, with their personal data.

import { randomInt, randomUUID } from 'node:crypto';
import type { StoredMap } from '#wire/values.ts';

/** A name in Arabic and in English. */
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

const foreigners: [nationality: Name, code: string, first: Name, grandfather: Name, family: Name][] = [
  [['مصر', 'Egypt'], '102', ['كريم', 'Karim'], ['فؤاد', 'Fouad'], ['المنياوي', 'Elminyawy']],
  [['الأردن', 'Jordan'], '103', ['زيد', 'Zaid'], ['نمر', 'Nimr'], ['العبادي', 'Alabbadi']],
  [['الهند', 'India'], '321', ['أرجون', 'Arjun'], ['رافي', 'Ravi'], ['ناير', 'Nair']],
];

interface Person {
  userid: string;
  first: Name;
  /** Absent for countries whose passports do not contain the father's name. */
  father?: Name;
  grandfather: Name;
  family: Name;
  gender?: string;
  nationality?: Name;
  nationalityCode?: string;
}

/** Creates a random citizen who has not signed on before. */
export function newCitizen(): StoredMap {
  const [arabic, english, gender] = oneOf(firstNames);
  return identityOf({
    // Lower numbers belong to the people below, who are part of the seed data.
    userid: `${randomInt(1_100_000_000, 2_000_000_000)}`,
    first: [arabic, english],
    father: oneOf(fathers),
    grandfather: oneOf(grandfathers),
    family: oneOf(families),
    gender,
  });
}

/** Creates a random resident from another country, who has not signed on before. */
export function newResident(): StoredMap {
  const [nationality, nationalityCode, first, grandfather, family] = oneOf(foreigners);
  const userid = `${randomInt(2_000_000_000, 3_000_000_000)}`;
  return identityOf({ userid, first, grandfather, family, nationality, nationalityCode });
}

/** Two people from the seed data: one whose account has plenty of data, and one whose account is blocked. */
export const seededIdentities = [
  identityOf({
    userid: '1000000001',
    first: ['محمد', 'Mohammed'],
    father: ['سعيد', 'Saeed'],
    grandfather: ['علي', 'Ali'],
    family: ['القحطاني', 'Alqahtani'],
  }),
  identityOf({
    userid: '1000000002',
    first: ['سعد', 'Saad'],
    father: ['ماجد', 'Majed'],
    grandfather: ['فهد', 'Fahad'],
    family: ['الحربي', 'Alharbi'],
  }),
];

/** Returns the values that are different for each sign-on. A sign-on is valid for ten minutes. */
export function newSignOnFields(): StoredMap {
  const seconds = Math.floor(Date.now() / 1000);
  return { jti: randomUUID(), iat: seconds, nbf: seconds, exp: seconds + 600 };
}

function identityOf({
  userid,
  first,
  father,
  grandfather,
  family,
  gender = 'Male',
  nationality = ['العربية السعودية', 'Saudi Arabia'],
  nationalityCode = '113',
}: Person): StoredMap {
  const names = [first, father, grandfather, family].filter((name) => name !== undefined);
  const isCitizen = nationalityCode === '113';
  const now = new Date();
  const born = inBothCalendars(randomDateInYear(now, -randomInt(20, 65)));
  const issued = inBothCalendars(randomDateInYear(now, -3));
  const expires = inBothCalendars(randomDateInYear(now, isCitizen ? 7 : 1));
  return {
    sub: userid,
    userid,
    arabicName: names.map(([arabic]) => arabic).join(' '),
    arabicFirstName: first[0],
    arabicFatherName: father?.[0] ?? null,
    arabicGrandFatherName: grandfather[0],
    arabicFamilyName: family[0],
    englishName: names.map(([, english]) => english).join(' '),
    englishFirstName: first[1],
    englishFatherName: father?.[1] ?? null,
    englishGrandFatherName: grandfather[1],
    englishFamilyName: family[1],
    gender,
    dob: born.gregorian,
    dobHijri: born.hijri,
    nationality: nationality[1],
    arabicNationality: nationality[0],
    nationalityCode,
    idVersionNo: '1',
    issueLocationAr: 'الرياض',
    cardIssueDateGregorian: issued.gregorian,
    cardIssueDateHijri: issued.hijri,
    idExpiryDateGregorian: isCitizen ? expires.gregorian : null,
    idExpiryDateHijri: isCitizen ? expires.hijri : null,
    iqamaExpiryDateGregorian: isCitizen ? null : expires.gregorian,
    iqamaExpiryDateHijri: isCitizen ? null : expires.hijri,
    lang: 'ar',
    preferredLang: 'ar',
    assurance_level: '3',
    iss: 'national-sign-on',
    aud: 'vorlen',
    ...newSignOnFields(),
  };
}

function oneOf<T>(list: T[]): T {
  return list[randomInt(list.length)] as T;
}

function randomDateInYear(date: Date, years: number): Date {
  return new Date(Date.UTC(date.getUTCFullYear() + years, randomInt(12), randomInt(1, 29)));
}

/** Returns a date in both calendars, such as "1990-05-14" and "1410-10-19". */
function inBothCalendars(date: Date) {
  const format = (calendar: string) => {
    const options = { calendar, timeZone: 'UTC', year: 'numeric', month: '2-digit', day: '2-digit' } as const;
    const parts = new Intl.DateTimeFormat('en', options).formatToParts(date);
    return ['year', 'month', 'day'].map((type) => parts.find((part) => part.type === type)?.value).join('-');
  };
  return { gregorian: format('gregory'), hijri: format('islamic-umalqura') };
}
