// Paid ads of businesses near the default position of the map: two running ones of each type, one that has ended, and a
// pending one.

import { dayPriceKeys, type SponsoredAdsType } from '#wire/fees.ts';
import { GeoPoint, type StoredMap } from '#wire/values.ts';
import { type Place, placeAt } from '../maps/placeAt.ts';
import { addressLine } from '../maps/placeNames.ts';
import type { Point } from '../maps/places.ts';
import { newMovement } from '../payments/fees.ts';
import { sponsoredAdPrices } from './fees.ts';
import type { Seed } from './Seed.ts';

type Ad = {
  type: SponsoredAdsType;
  picture: string;
  activity: string;
  text: string;
  advertiserUid: string;
  location: Point;
  /** How many days before seeding the ad started. Undefined if it is pending. */
  startedDaysAgo?: number;
  days: number;
};

const ads: Ad[] = [
  {
    type: 'Vip',
    picture: 'ad-furniture',
    activity: 'ليوانة للأثاث',
    text: 'كنب يدوم، وتوصيل وتركيب مجاني في الرياض.',
    advertiserUid: 'daralwaha',
    location: [24.8702, 46.6753],
    startedDaysAgo: 3,
    days: 180,
  },
  {
    type: 'Vip',
    picture: 'ad-solar',
    activity: 'ضحاوي للطاقة الشمسية',
    text: 'ألواح على سطح بيتك، وفاتورة أخف كل شهر.',
    advertiserUid: 'yousefalzahrani',
    location: [24.8849, 46.6611],
    startedDaysAgo: 8,
    days: 180,
  },
  {
    type: 'TopMap',
    picture: 'ad-building',
    activity: 'رصفان لمواد البناء',
    text: 'بلاط وحجر بسعر المصنع، والعيّنات عندك غدًا.',
    advertiserUid: 'rawafidalsharq',
    location: [24.8625, 46.6829],
    startedDaysAgo: 5,
    days: 180,
  },
  {
    type: 'TopMap',
    picture: 'ad-finance',
    activity: 'يسران للتمويل',
    text: 'اعرف قسطك في دقيقة، والموافقة خلال يومين.',
    advertiserUid: 'nouraaldossary',
    location: [24.8931, 46.6507],
    startedDaysAgo: 2,
    days: 180,
  },
  {
    type: 'OnMap',
    picture: 'ad-kitchens',
    activity: 'زعفرا للمطابخ',
    text: 'مطبخك مفصّل على مقاسه خلال ثلاثة أسابيع.',
    advertiserUid: 'reemalasiri',
    location: [24.8786, 46.6717],
    startedDaysAgo: 4,
    days: 180,
  },
  {
    type: 'OnMap',
    picture: 'ad-cooling',
    activity: 'نسماي للتكييف',
    text: 'تركيب وصيانة في اليوم نفسه.',
    advertiserUid: 'khalidalghamdi',
    location: [24.8741, 46.6662],
    startedDaysAgo: 6,
    days: 180,
  },
  {
    type: 'Vip',
    picture: 'ad-smart-home',
    activity: 'ذكيار للمنازل الذكية',
    text: 'بيتك يعرف أنك عدت.',
    advertiserUid: 'daralwaha',
    location: [24.8811, 46.6785],
    startedDaysAgo: 40,
    days: 30,
  },
  {
    type: 'OnMap',
    picture: 'ad-gardens',
    activity: 'غصينة للحدائق',
    text: 'نصمّم حديقتك ونعتني بها طوال السنة.',
    advertiserUid: 'abdullahalshehri',
    location: [24.8693, 46.6638],
    days: 14,
  },
];

export const sponsoredAds: Seed = {
  name: 'sponsoredAds',
  async documents({ picture, daysAgo }) {
    const documents: Record<string, StoredMap> = {};
    for (const [
      n,
      { type, picture: name, activity, text, advertiserUid, location, startedDaysAgo, days },
    ] of ads.entries()) {
      const id = name.replaceAll('-', '');
      const number = `RS00${991 + n}`;
      const price = sponsoredAdPrices[dayPriceKeys[type]] * days;
      const ordered = daysAgo((startedDaysAgo ?? 0) + 0.8);
      documents[`sponsored_ads/${id}`] = {
        id,
        user_id: advertiserUid,
        image_url: await picture(`ads/${name}.jpg`),
        sponsored_ads_type: type,
        company_activity: activity,
        ad_text: text,
        notes: '',
        phone_number: '+966500000000',
        location_point: new GeoPoint(...location),
        location_name: addressLine(placeAt(location) as Place, 'ar'),
        days_count: days,
        price,
        campaign_number: number,
        date_time: ordered,
        start_showing_date: startedDaysAgo === undefined ? null : daysAgo(startedDaysAgo),
        end_showing_date: startedDaysAgo === undefined ? null : daysAgo(startedDaysAgo - days),
        is_active: true,
        is_approved: startedDaysAgo !== undefined,
        is_paid: true,
        is_pending: false,
      };
      const item = `sponsored_ads/${id}`;
      const fee = newMovement({ id, paymentCase: 'SponsoredAdsPrice', item, number, price, date: ordered });
      documents[`users/${advertiserUid}/financial_movement/${id}`] = { ...fee, is_paid: true };
    }
    return documents;
  },
};
