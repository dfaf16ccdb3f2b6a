// Support tickets. Each ticket is a chat between a user and the support team, which answers here.

import { faHeadset } from '@fortawesome/free-solid-svg-icons/faHeadset';
import type { FoundDocument } from '#wire/documents.ts';
import { supportUid } from '#wire/supportUid.ts';
import type { StoredMap } from '#wire/values.ts';
import { chatRoute, membersOf, sendMessage } from '../../chats.ts';
import { notify } from '../../notify.ts';
import type { Services } from '../../Services.ts';
import { createDecisionSection } from '../createDecisionSection.tsx';
import { findLatestMessages } from '../findLatestMessages.ts';

const requesterOf = (chat: StoredMap) => membersOf(chat).find(({ uid }) => uid !== supportUid);
const isOpen = ({ is_kpf_support, is_end }: StoredMap) => is_kpf_support === true && is_end !== true;
const lastSender = `data->'last_message'->>'senderId'`;

export const tickets = createDecisionSection({
  name: 'tickets',
  title: { ar: 'تذاكر الدعم', en: 'Support tickets' },
  icon: faHeadset,
  collection: 'conversations',
  order: { key: 'last_message.time', descending: true },
  views: [
    {
      title: { ar: 'بانتظار الرد', en: 'Awaiting reply' },
      equals: { is_kpf_support: true },
      notTrue: 'is_end',
      where: `${lastSender} <> '${supportUid}'`,
    },
    {
      title: { ar: 'تم الرد عليها', en: 'Answered' },
      equals: { is_kpf_support: true },
      notTrue: 'is_end',
      where: `${lastSender} = '${supportUid}'`,
    },
    { title: { ar: 'المغلقة', en: 'Closed' }, equals: { is_kpf_support: true, is_end: true } },
  ],
  getPreviewData: requesterOf,
  fields: [{ key: 'ticket_number', label: { ar: 'التذكرة', en: 'Ticket' } }],
  loadRemarks: findLatestMessages,
  choices: [
    {
      name: 'answer',
      label: { ar: 'إرسال الرد', en: 'Send reply' },
      inputLabel: { ar: 'الرد', en: 'Reply' },
      isAvailable: isOpen,
      decide: (services, chat, input) => sendMessage(services, chat.path, supportUid, input),
    },
    {
      name: 'close',
      label: { ar: 'إغلاق التذكرة', en: 'Close ticket' },
      isDestructive: true,
      isAvailable: isOpen,
      async decide(services, chat) {
        await services.documents.write({ kind: 'update', path: chat.path, data: { is_end: true } });
        await notifyOfClosing(services, chat);
      },
    },
  ],
});

/** Sends a notification that opens the chat. */
async function notifyOfClosing(services: Services, { id, data }: FoundDocument): Promise<void> {
  const supportTeam = membersOf(data).find(({ uid }) => uid === supportUid);
  const requesterUid = requesterOf(data)?.uid;
  if (!supportTeam || typeof requesterUid !== 'string') return;
  await notify(services, requesterUid, {
    title: { ar: 'أُغلقت تذكرتك', en: 'Your ticket has been closed' },
    action: chatRoute(id, supportTeam),
  });
}
