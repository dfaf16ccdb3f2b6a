import { integer, text } from './fields.ts';
import { record } from './record.ts';

/** Who somebody is, as the national sign-on tells it. Any of it can be missing. */
export class NafazUserModel extends record({
  sub: text('sub'),
  /** The national number. */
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
  /** Of the identity card. */
  idVersionNo: text('idVersionNo'),
  issueLocationAr: text('issueLocationAr'),
  cardIssueDateGregorian: text('cardIssueDateGregorian'),
  cardIssueDateHijri: text('cardIssueDateHijri'),
  idExpiryDateGregorian: text('idExpiryDateGregorian'),
  idExpiryDateHijri: text('idExpiryDateHijri'),
  /** Of the residence permit. */
  iqamaExpiryDateGregorian: text('iqamaExpiryDateGregorian'),
  iqamaExpiryDateHijri: text('iqamaExpiryDateHijri'),
  lang: text('lang'),
  preferredLang: text('preferredLang'),
  assuranceLevel: text('assurance_level'),
  /** Of the token that the sign-on gave out: by whom, for whom, its id, and from when to when it holds. */
  iss: text('iss'),
  aud: text('aud'),
  jti: text('jti'),
  iat: integer('iat'),
  nbf: integer('nbf'),
  exp: integer('exp'),
}) {}
