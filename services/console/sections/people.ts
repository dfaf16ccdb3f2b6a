import { faUsers } from '@fortawesome/free-solid-svg-icons/faUsers';
import { createDecisionSection } from '../createDecisionSection.tsx';
import { updateAndNotify } from '../updateAndNotify.ts';

export const people = createDecisionSection({
  name: 'people',
  title: { ar: 'الأشخاص', en: 'People' },
  icon: faUsers,
  collection: 'users',
  order: { key: 'full_name' },
  views: [
    { title: { ar: 'الكل', en: 'All' } },
    { title: { ar: 'مقدمو الخدمات', en: 'Service providers' }, equals: { is_provider: true } },
    { title: { ar: 'المحظورون', en: 'Blocked' }, equals: { is_blocked: true } },
  ],
  fields: [
    { key: 'phone_number', label: { ar: 'الجوال', en: 'Phone' } },
    {
      key: 'last_seen',
      label: { ar: 'آخر ظهور', en: 'Last seen' },
      valueNames: { now: { ar: 'نشط الآن', en: 'Active now' } },
    },
    { key: 'licence_id', label: { ar: 'الترخيص', en: 'Licence' } },
  ],
  choices: [
    {
      name: 'block',
      label: { ar: 'حظر', en: 'Block' },
      isDestructive: true,
      isAvailable: ({ is_blocked }) => is_blocked !== true,
      decide: updateAndNotify(
        ({ id }) => ({ uid: id, action: '/BlockedUserScreen' }),
        { is_blocked: true },
        {
          title: { ar: 'تم إيقاف حسابك', en: 'Your account has been suspended' },
          body: { ar: 'تواصل معنا إن كنت ترى أن هذا خطأ.', en: 'Contact us if you think this is a mistake.' },
        },
      ),
    },
    {
      name: 'unblock',
      label: { ar: 'إلغاء الحظر', en: 'Unblock' },
      isAvailable: ({ is_blocked }) => is_blocked === true,
      decide: updateAndNotify(
        ({ id }) => ({ uid: id, action: '/AccountScreen' }),
        { is_blocked: false },
        {
          title: { ar: 'عاد حسابك إلى العمل', en: 'Your account has been reactivated' },
          body: { ar: 'يمكنك استخدام التطبيق كما كنت.', en: 'You can use the app as before.' },
        },
      ),
    },
  ],
});
