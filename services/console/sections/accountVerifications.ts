// People who want their account marked as verified, each with a picture of their papers.

import { faCircleCheck } from '@fortawesome/free-solid-svg-icons/faCircleCheck';
import type { StoredMap } from '#wire/values.ts';
import { decided } from '../decided.ts';
import { decisions } from '../decisions.tsx';

const isWaiting = ({ is_approved }: StoredMap) => is_approved !== true;

const accept = decided(
  ({ data }) => ({ uid: data.uid, action: '/AccountScreen' }),
  { is_approved: true },
  {
    title: { ar: 'تم توثيق حسابك', en: 'Your account is verified' },
    body: {
      ar: 'تظهر العلامة بجانب اسمك في إعلاناتك ومحادثاتك.',
      en: 'The mark stands beside your name in your advertisements and chats.',
    },
  },
);

export const accountVerifications = decisions({
  name: 'account-verifications',
  title: { ar: 'توثيق الحسابات', en: 'Account verifications' },
  icon: faCircleCheck,
  collection: 'verification',
  order: { key: 'date_time', descending: true },
  views: [
    {
      title: { ar: 'بانتظار المراجعة', en: 'To be checked' },
      holds: {},
      where: `data->'is_approved' IS DISTINCT FROM 'true'`,
    },
    { title: { ar: 'الموثقة', en: 'Verified' }, holds: { is_approved: true } },
  ],
  face: ({ customerName }) => ({ name: customerName ?? null }),
  picture: 'identificationImage',
  facts: [
    { key: 'identification_number', label: { ar: 'رقم الهوية أو السجل', en: 'Identity or register number' } },
    { key: 'customerPhone', label: { ar: 'الجوال', en: 'Phone' } },
    { key: 'price', label: { ar: 'الرسوم', en: 'Fee' } },
    { key: 'is_paid', label: { ar: 'مدفوع', en: 'Paid' } },
    { key: 'date_time', label: { ar: 'التاريخ', en: 'Date' } },
  ],
  choices: [
    {
      name: 'accept',
      label: { ar: 'توثيق', en: 'Verify' },
      fits: isWaiting,
      async decide(services, request, written) {
        const data = { is_verified: true, verification_in_progress: false };
        await services.documents.write({ kind: 'update', path: `users/${request.data.uid}`, data });
        await accept(services, request, written);
      },
    },
  ],
});
