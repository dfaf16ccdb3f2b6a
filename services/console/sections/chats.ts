// Chats between users. The console answers in the name of the user who was written to, so that one person can try both
// sides of a chat.

import { faComments } from '@fortawesome/free-solid-svg-icons/faComments';
import type { StoredMap } from '#wire/values.ts';
import { membersOf, sendMessage } from '../../chats.ts';
import { decisions } from '../decisions.tsx';
import { whatWasSaid } from '../whatWasSaid.ts';

const writtenTo = ({ members_ids }: StoredMap) => (Array.isArray(members_ids) ? members_ids[0] : undefined);

export const chats = decisions({
  name: 'chats',
  title: { ar: 'المحادثات', en: 'Chats' },
  hint: {
    ar: 'يُرسل الرد باسم من كُتب إليه.',
    en: 'Replies are sent on behalf of the person who was contacted.',
  },
  icon: faComments,
  collection: 'conversations',
  order: { key: 'last_message.time', descending: true },
  views: [
    {
      title: { ar: 'الكل', en: 'All' },
      holds: { is_active: true },
      isNot: 'is_kpf_support',
    },
  ],
  face: (chat) => membersOf(chat).find(({ uid }) => uid === writtenTo(chat)),
  facts: [
    { key: 'campaign_number', label: { ar: 'الإعلان', en: 'Ad' } },
    { key: 'order_number', label: { ar: 'الطلب', en: 'Order' } },
  ],
  remarks: whatWasSaid,
  choices: [
    {
      name: 'answer',
      label: { ar: 'إرسال الرد', en: 'Send reply' },
      asksFor: { ar: 'الرد', en: 'Reply' },
      fits: (chat) => chat.is_kpf_support !== true && chat.is_end !== true && typeof writtenTo(chat) === 'string',
      decide: (services, chat, written) => sendMessage(services, chat.path, `${writtenTo(chat.data)}`, written),
    },
  ],
});
