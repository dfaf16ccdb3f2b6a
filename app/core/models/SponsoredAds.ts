import { SponsoredAdsType } from '#wire/fees.ts';
import { boolean, integer, number, oneOf, searchPoint, searchTimestamp, text, transient } from './fields.ts';
import type { PickedFile } from './PickedFile.ts';
import { record } from './record.ts';

/** A paid ad that a business has booked for a number of days. */
export class SponsoredAds extends record({
  id: text('id'),
  userId: text('user_id'),
  imageUrl: text('image_url'),
  daysCount: integer('days_count'),
  locationName: text('location_name'),
  locationPoint: searchPoint('location_point'),
  companyActivity: text('company_activity'),
  phoneNumber: text('phone_number'),
  notes: text('notes').readsAs(''),
  adText: text('ad_text').readsAs(''),
  dateTime: searchTimestamp('date_time'),
  startShowingDate: searchTimestamp('start_showing_date'),
  isActive: boolean('is_active').readsAs(false).writesAs(true),
  isApproved: boolean('is_approved').writesAs(false),
  price: number('price'),
  isPaid: boolean('is_paid').or(false),
  campaignNumber: text('campaign_number'),
  sponsoredAdsType: oneOf('sponsored_ads_type', SponsoredAdsType).readsAs('Vip').writesNullText(),
  pickedImages: transient<PickedFile[]>(() => []),
}) {}
