import { integer, text } from './fields.ts';
import { record } from './record.ts';

/** Identity data from the national single sign-on. Any field can be missing. */
export class NafazUserModel extends record({
  sub: text('sub'),
  /** National ID number. */
  userid: text('userid'),
  arabicName: text('arabicName'),
  arabicFirstName: text('arabicFirstName'),
  arabicFatherName: text('arabicFatherName'),
  arabicGrandFatherName: text('arabicGrandFatherName'),
  arabicFamilyName: text('arabicFamilyName'),
  englishName: text('englishName'),
  englishFirstName: text('englishFirstName'),
  englishFatherName: text('englishFatherName'),
  englishGrandFatherName: text('englishGrandFatherName'),
  englishFamilyName: text('englishFamilyName'),
  gender: text('gender'),
  dob: text('dob'),
  dobHijri: text('dobHijri'),
  nationality: text('nationality'),
  arabicNationality: text('arabicNationality'),
  nationalityCode: text('nationalityCode'),
  /** Version, place of issue, issue date and expiry date of the identity card. */
  idVersionNo: text('idVersionNo'),
  issueLocationAr: text('issueLocationAr'),
  cardIssueDateGregorian: text('cardIssueDateGregorian'),
  cardIssueDateHijri: text('cardIssueDateHijri'),
  idExpiryDateGregorian: text('idExpiryDateGregorian'),
  idExpiryDateHijri: text('idExpiryDateHijri'),
  /** Expiry dates of the residence permit. */
  iqamaExpiryDateGregorian: text('iqamaExpiryDateGregorian'),
  iqamaExpiryDateHijri: text('iqamaExpiryDateHijri'),
  lang: text('lang'),
  preferredLang: text('preferredLang'),
  assuranceLevel: text('assurance_level'),
  /** Standard token claims: issuer, audience, token id, issued at, not before, expiration time. */
  iss: text('iss'),
  aud: text('aud'),
  jti: text('jti'),
  iat: integer('iat'),
  nbf: integer('nbf'),
  exp: integer('exp'),
}) {}
