// Orders of services, each with what providers have offered.

import { faScrewdriverWrench } from '@fortawesome/free-solid-svg-icons/faScrewdriverWrench';
import type { Services } from '../../Services.ts';
import { decisions, type Remark } from '../decisions.tsx';
import type { Text } from '../language.ts';

const answers: Record<string, Text> = {
  accept: { ar: 'يقبل الطلب', en: 'accepts' },
  approved: { ar: 'اختاره العميل', en: 'chosen' },
  notAssigned: { ar: 'لم يُختر', en: 'not chosen' },
  reject: { ar: 'اعتذر', en: 'declined' },
  started: { ar: 'بدأ العمل', en: 'at work' },
  finished: { ar: 'أنهى العمل', en: 'finished' },
  completed: { ar: 'اكتمل', en: 'completed' },
  cancelledByProvider: { ar: 'انسحب', en: 'stepped back' },
  cancelled_by_user: { ar: 'ألغى العميل الطلب', en: 'cancelled by the customer' },
};
const asked: Text = { ar: 'لم يردّ بعد', en: 'no answer yet' };

export const orders = decisions({
  name: 'orders',
  title: { ar: 'طلبات الخدمات', en: 'Service orders' },
  icon: faScrewdriverWrench,
  collection: 'orders',
  order: { key: 'date_time', descending: true },
  views: [
    { title: { ar: 'تبحث عن مزود', en: 'Looking for a provider' }, holds: { order_status: 'draft' } },
    {
      title: { ar: 'قيد التنفيذ', en: 'Under way' },
      holds: {},
      where: `data->>'order_status' IN ('provider_approved', 'started')`,
    },
    { title: { ar: 'المنتهية', en: 'Done' }, holds: {}, where: `data->>'order_status' IN ('finished', 'completed')` },
    { title: { ar: 'الملغاة', en: 'Cancelled' }, holds: { order_status: 'cancelled_by_user' } },
    { title: { ar: 'الكل', en: 'All' }, holds: {} },
  ],
  // People know an order by its number, and not every one has a name in it.
  face: ({ order_number, images_urls }) => ({ name: order_number ?? null, images_urls: images_urls ?? null }),
  facts: [
    { key: 'name', label: { ar: 'العميل', en: 'Customer' } },
    { key: 'user_full_name', label: { ar: 'العميل', en: 'Customer' } },
    { key: 'service_code', label: { ar: 'رمز الخدمة', en: 'Service' } },
    { key: 'order_status', label: { ar: 'الحالة', en: 'Status' } },
    { key: 'offer_price', label: { ar: 'السعر', en: 'Price' } },
    { key: 'user_phone', label: { ar: 'الجوال', en: 'Phone' } },
    { key: 'date_time', label: { ar: 'التاريخ', en: 'Date' } },
  ],
  remarks: offersOn,
  choices: [],
});

async function offersOn({ documents }: Services, { path }: { path: string }): Promise<Remark[]> {
  const offers = await documents.query({ collection: `${path}/suggested_providers` });
  return offers.map(({ id, data: { name, price, offer_status } }) => {
    const answer = answers[`${offer_status}`] ?? asked;
    const provider = `${name ?? id}`;
    return {
      by: { ar: provider, en: provider },
      text: {
        ar: price ? `${answer.ar}، ${price} ريال` : answer.ar,
        en: price ? `${answer.en}, ${price} riyals` : answer.en,
      },
      at: undefined,
    };
  });
}
