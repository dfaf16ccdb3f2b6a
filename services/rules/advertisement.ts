// Rules for the content of advertisements. An advertisement that apps cannot parse would leave a gap in the search
// results.

import { campaignStateOf } from '#wire/campaignState.ts';
import { sameJson } from '#wire/sameJson.ts';
import { isEmpty, type KeyTest, type Test, type Transform } from './access.ts';
import { all } from './conditions.ts';
import { boolean, haveTypes, listOf, map, mapOf, number, point, text, timestamp, wholeNumber } from './valueTypes.ts';

/**
 * Requires the area of the property in square metres, because apps do not show advertisements without it. Stored
 * advertisements that have no area can still be changed.
 */
const hasArea: Test = ({ before, after = {} }) =>
  (after.area ?? null) !== null || (before !== undefined && (before.area ?? null) === null);

export const isReadableAdvertisement = all(
  hasArea,
  haveTypes(
    [text, 'id advertiser_uid phone_number publisherName licenceId plannedNum category_code campaign_type status'],
    [text, 'campaign_status campaign_ownership campaign_relationShip rent_type leasing floor_no location_name'],
    [text, 'description info rights pemimunADMessageAR pemimunADMessageEN thumbnail_url qr_code qr_image'],
    [text, 'verified_building_instrument_image_url'],
    [boolean, 'isQeshOffer code_matching is_restrictions has_thumbnail is_default_image is_active is_paid is_pending'],
    [boolean, 'verified_building_is_confirmed published_from_qesh is_new need_update'],
    [wholeNumber, 'area seen_count'],
    [number, 'price districtPrice'],
    [timestamp, 'date_time last_edit_date_time'],
    [listOf(timestamp), 'rent_daily_values'],
    [point, 'location_point'],
    [map, 'more_details search_data'],
    [listOf(map), 'pages'],
    [listOf(mapOf(text)), 'commission'],
    [listOf(text), 'images_urls video_urls'],
  ),
);

/** Proofs of ownership, which only the advertiser can read. */
export const deedProofKeys = [
  'verified_building_identity_type',
  'verified_building_identity_number',
  'verified_building_instrument_image_url',
];
const deedNumberKey = 'verified_building_instrument_number';

/**
 * Some apps do not read the proofs of the title deed, so they save an edited advertisement without these proofs. The
 * stored deed number and proofs are then kept. A deed is no longer confirmed after its number or a proof has changed.
 */
export const keepStoredDeed: Transform = ({ before, after }) => {
  if (!before || !after) return after;
  const result = { ...after };
  const hasValue = (key: string) => !isEmpty(after[key]);
  const isSame = (key: string) => sameJson(before[key] ?? null, result[key] ?? null);
  const wasProven = deedProofKeys.some((key) => !isEmpty(before[key]));
  if (wasProven && (isSame(deedNumberKey) || !deedProofKeys.some(hasValue))) {
    result[deedNumberKey] = before[deedNumberKey] ?? null;
    for (const key of deedProofKeys) if (!hasValue(key)) result[key] = before[key] ?? null;
  }
  if (before.verified_building_is_confirmed === true)
    result.verified_building_is_confirmed = [deedNumberKey, ...deedProofKeys].every(isSame);
  return result;
};

/**
 * Advertisers can activate an advertisement when they create it, and again after it has expired. If its
 * category has a form (`is_new`), an administrator activates the new advertisement instead.
 */
export const isAllowedActivation: KeyTest = (isActive, { before, after }) => {
  // Apps can deactivate an advertisement only with the status "suspended" or "completed". With any other status, they
  // have sent an outdated `is_active`, so the advertisement stays active.
  if (isActive !== true)
    return before?.is_active !== true || ['suspended', 'completed'].includes(`${after?.campaign_status}`);
  return before ? campaignStateOf(before) === 'expired' : after?.is_new !== true;
};

/**
 * `need_update` marks an expired advertisement. Only marked advertisements can be renewed, so the mark must stay until
 * the advertisement is active again.
 */
export const isAllowedNeedUpdate: KeyTest = (needUpdate, { after }) => isEmpty(needUpdate) && after?.is_active === true;
