// What an advertisement's document may be like. One that no app can read would stand on a page of the search and show
// nothing.

import type { JsonMap } from '#wire/documentMessages.ts';
import { decode, type Json } from '#wire/encoding.ts';
import { sameJson } from '#wire/sameJson.ts';
import { GeoPoint, isStoredMap, Timestamp } from '#wire/values.ts';
import type { Test } from './access.ts';

type Kind = (value: Json) => boolean;

const text: Kind = (value) => typeof value === 'string';
const truth: Kind = (value) => typeof value === 'boolean';
/** The answers of a form are texts, and stand under the same keys. */
const number: Kind = (value) => text(value) || typeof value === 'number';
const wholeNumber: Kind = (value) =>
  typeof value === 'string' ? /^\s*-?\d+\s*$/.test(value) : Number.isInteger(value);
const moment: Kind = (value) => decode(value) instanceof Timestamp;
const point: Kind = (value) => decode(value) instanceof GeoPoint;
const map: Kind = (value) => isStoredMap(decode(value));
const mapOf =
  (kind: Kind): Kind =>
  (value) =>
    map(value) && Object.values(value as JsonMap).every((held) => held === null || kind(held));
const listOf =
  (kind: Kind): Kind =>
  (value) =>
    Array.isArray(value) && value.every(kind);

const kinds = new Map<string, Kind>(
  (
    [
      [text, 'id advertiser_uid phone_number publisherName licenceId plannedNum category_code campaign_type status'],
      [text, 'campaign_status campaign_ownership campaign_relationShip rent_type leasing floor_no location_name'],
      [text, 'description info rights pemimunADMessageAR pemimunADMessageEN thumbnail_url qr_code qr_image'],
      [text, 'verified_building_instrument_image_url'],
      [truth, 'isQeshOffer code_matching is_restrictions has_thumbnail is_default_image is_active is_paid is_pending'],
      [truth, 'verified_building_is_confirmed published_from_qesh is_new need_update'],
      [wholeNumber, 'area seen_count'],
      [number, 'price districtPrice'],
      [moment, 'date_time last_edit_date_time'],
      [listOf(moment), 'rent_daily_values'],
      [point, 'location_point'],
      [map, 'more_details search_data'],
      [listOf(map), 'pages'],
      [listOf(mapOf(text)), 'commission'],
      [listOf(text), 'images_urls video_urls'],
    ] as const
  ).flatMap(([kind, keys]) => keys.split(' ').map((key) => [key, kind] as const)),
);

/** What was stored before this was asked for stays as it is. */
export const canBeRead: Test = ({ before, after = {} }) =>
  // Without an area no app shows it.
  ((after.area ?? null) !== null || (before !== undefined && (before.area ?? null) === null)) &&
  Object.entries(after).every(
    ([key, value]) => value === null || (before && sameJson(before[key], value)) || (kinds.get(key)?.(value) ?? true),
  );
