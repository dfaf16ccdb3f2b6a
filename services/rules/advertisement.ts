// What an advertisement's document may be like. One that no app can read would stand on a page of the search and show
// nothing.

import type { Test } from './access.ts';
import { areOfKinds, listOf, map, mapOf, moment, number, point, text, truth, wholeNumber } from './kinds.ts';
import { all } from './who.ts';

/** Without an area no app shows it. */
const hasArea: Test = ({ before, after = {} }) =>
  (after.area ?? null) !== null || (before !== undefined && (before.area ?? null) === null);

export const canBeRead = all(
  hasArea,
  areOfKinds(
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
  ),
);
