// Paid advertisements of businesses, which the platform looks at before they show.

import { faBullhorn } from '@fortawesome/free-solid-svg-icons/faBullhorn';
import { type StoredMap, Timestamp } from '#wire/values.ts';
import { decided } from '../decided.ts';
import { decisions } from '../decisions.tsx';

const dayInMillis = 24 * 3_600_000;

const isWaiting = ({ is_approved }: StoredMap) => is_approved !== true;

export const sponsoredAds = decisions({
  name: 'sponsored-ads',
  title: { ar: 'الإعلانات المدفوعة', en: 'Paid ads' },
  icon: faBullhorn,
  collection: 'sponsored_ads',
  order: { key: 'date_time', descending: true },
  views: [
    {
      title: { ar: 'بانتظار الموافقة', en: 'Waiting for approval' },
      holds: {},
      where: `data->'is_approved' IS DISTINCT FROM 'true'`,
    },
    { title: { ar: 'الموافق عليها', en: 'Approved' }, holds: { is_approved: true } },
  ],
  facts: [
    { key: 'campaign_number', label: { ar: 'الرقم', en: 'Number' } },
    { key: 'sponsored_ads_type', label: { ar: 'النوع', en: 'Kind' } },
    { key: 'days_count', label: { ar: 'الأيام', en: 'Days' } },
    { key: 'price', label: { ar: 'السعر', en: 'Price' } },
    { key: 'is_paid', label: { ar: 'مدفوع', en: 'Paid' } },
    { key: 'company_activity', label: { ar: 'الشركة', en: 'Company' } },
    { key: 'ad_text', label: { ar: 'النص', en: 'Text' } },
    { key: 'start_showing_date', label: { ar: 'من', en: 'From' } },
    { key: 'end_showing_date', label: { ar: 'إلى', en: 'To' } },
  ],
  choices: [
    {
      name: 'approve',
      label: { ar: 'موافقة', en: 'Approve' },
      fits: isWaiting,
      decide: decided(
        ({ data }) => ({ uid: data.user_id, action: '/HomeScreen' }),
        ({ days_count: days }) => {
          const now = Date.now();
          return {
            is_approved: true,
            start_showing_date: Timestamp.fromMillis(now),
            end_showing_date: Timestamp.fromMillis(now + Number(days ?? 0) * dayInMillis),
          };
        },
        {
          title: { ar: 'تمت الموافقة على إعلانك المدفوع', en: 'Your paid ad is approved' },
          body: {
            ar: 'يراه الناس من الآن. إن كان على الخارطة فقرّبها إلى موقع نشاطك لتراه.',
            en: 'People see it from now on. If it is on the map, zoom in on your business to find it.',
          },
        },
      ),
    },
  ],
});
