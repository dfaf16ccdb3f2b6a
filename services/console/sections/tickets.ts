// Support tickets. Each ticket is a chat between a user and the support team, which answers here.

import { faHeadset } from '@fortawesome/free-solid-svg-icons/faHeadset';
import type { FoundDocument } from '#wire/documents.ts';
import { supportUid } from '#wire/supportUid.ts';
import type { StoredMap } from '#wire/values.ts';
import { chatRoute, membersOf, sendMessage } from '../../chats.ts';
import { type Notice, notify } from '../../notify.ts';
import type { Services } from '../../Services.ts';
import { decisions } from '../decisions.tsx';
import { whatWasSaid } from '../whatWasSaid.ts';

const askerOf = (chat: StoredMap) => membersOf(chat).find(({ uid }) => uid !== supportUid);
const isOpen = ({ is_kpf_support, is_end }: StoredMap) => is_kpf_support === true && is_end !== true;
const lastWord = `data->'last_message'->>'senderId'`;

export const tickets = decisions({
  name: 'tickets',
  title: { ar: 'تذاكر الدعم', en: 'Support tickets' },
  icon: faHeadset,
  collection: 'conversations',
  order: { key: 'last_message.time', descending: true },
  views: [
    {
      title: { ar: 'بانتظار الرد', en: 'Awaiting reply' },
      holds: { is_kpf_support: true },
      isNot: 'is_end',
      where: `${lastWord} <> '${supportUid}'`,
    },
    {
      title: { ar: 'تم الرد عليها', en: 'Answered' },
      holds: { is_kpf_support: true },
      isNot: 'is_end',
      where: `${lastWord} = '${supportUid}'`,
    },
    { title: { ar: 'المغلقة', en: 'Closed' }, holds: { is_kpf_support: true, is_end: true } },
  ],
  face: askerOf,
  facts: [{ key: 'ticket_number', label: { ar: 'التذكرة', en: 'Ticket' } }],
  remarks: whatWasSaid,
  choices: [
    {
      name: 'answer',
      label: { ar: 'إرسال الرد', en: 'Send reply' },
      asksFor: { ar: 'الرد', en: 'Reply' },
      fits: isOpen,
      async decide(services, chat, written) {
        await sendMessage(services, chat.path, supportUid, written);
        await tell(services, chat, {
          ar: 'ردّ فريق الدعم على تذكرتك',
          en: 'Our support team has replied to your ticket',
        });
      },
    },
    {
      name: 'close',
      label: { ar: 'إغلاق التذكرة', en: 'Close ticket' },
      isHarsh: true,
      fits: isOpen,
      async decide(services, chat) {
        await services.documents.write({ kind: 'update', path: chat.path, data: { is_end: true } });
        await tell(services, chat, { ar: 'أُغلقت تذكرتك', en: 'Your ticket has been closed' });
      },
    },
  ],
});

/** Sends a notification that opens the chat. */
async function tell(services: Services, { id, data }: FoundDocument, title: Notice['title']): Promise<void> {
  const team = membersOf(data).find(({ uid }) => uid === supportUid);
  const asker = askerOf(data)?.uid;
  if (!team || typeof asker !== 'string') return;
  await notify(services, asker, { title, action: chatRoute(id, team) });
}
