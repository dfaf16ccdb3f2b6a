// Chats between users. The console replies in the name of the user who received the first message, so that one person
// can test both sides of a chat.

import { faComments } from '@fortawesome/free-solid-svg-icons/faComments';
import type { StoredMap } from '#wire/values.ts';
import { membersOf, sendMessage } from '../../chats.ts';
import { createDecisionSection } from '../createDecisionSection.tsx';
import { findLatestMessages } from '../findLatestMessages.ts';

const recipientUidOf = ({ members_ids }: StoredMap) => (Array.isArray(members_ids) ? members_ids[0] : undefined);

export const chats = createDecisionSection({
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
      equals: { is_active: true },
      notTrue: 'is_kpf_support',
    },
  ],
  getPreviewData: (chat) => membersOf(chat).find(({ uid }) => uid === recipientUidOf(chat)),
  fields: [
    { key: 'campaign_number', label: { ar: 'الإعلان', en: 'Ad' } },
    { key: 'order_number', label: { ar: 'الطلب', en: 'Order' } },
  ],
  loadRemarks: findLatestMessages,
  choices: [
    {
      name: 'answer',
      label: { ar: 'إرسال الرد', en: 'Send reply' },
      inputLabel: { ar: 'الرد', en: 'Reply' },
      isAvailable: (chat) =>
        chat.is_kpf_support !== true && chat.is_end !== true && typeof recipientUidOf(chat) === 'string',
      decide: (services, chat, input) => sendMessage(services, chat.path, `${recipientUidOf(chat.data)}`, input),
    },
  ],
});
