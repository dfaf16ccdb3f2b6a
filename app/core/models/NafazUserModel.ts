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
  /** Identity card: version, place of issue, issue and expiry dates. */
  idVersionNo: text('idVersionNo'),
  issueLocationAr: text('issueLocationAr'),
  cardIssueDateGregorian: text('cardIssueDateGregorian'),
  cardIssueDateHijri: text('cardIssueDateHijri'),
  idExpiryDateGregorian: text('idExpiryDateGregorian'),
  idExpiryDateHijri: text('idExpiryDateHijri'),
  /** Residence permit: expiry dates. */
  iqamaExpiryDateGregorian: text('iqamaExpiryDateGregorian'),
  iqamaExpiryDateHijri: text('iqamaExpiryDateHijri'),
  lang: text('lang'),
  preferredLang: text('preferredLang'),
  assuranceLevel: text('assurance_level'),
  /** Token claims: issuer, audience, token id, issued at, not before, expiration time. */
  iss: text('iss'),
  aud: text('aud'),
  jti: text('jti'),
  iat: integer('iat'),
  nbf: integer('nbf'),
  exp: integer('exp'),
}) {}
