import { observer } from 'mobx-react-lite';
import { Timestamp } from '#wire/values.ts';
import { ChatMessage } from '../../models/ChatMessage.ts';
import { Conversation } from '../../models/Conversation.ts';
import { ConversationMembers } from '../../models/ConversationMembers.ts';
import type { MessageTypes } from '../../models/enumerations.ts';
import { navigateNamed } from '../../navigation/navigation.ts';
import { ConversationItem } from './ConversationItem.tsx';

const noura = { uid: 'nouraaldossary', name: 'نورة الدوسري' };

const message = (messageType: MessageTypes, messageContent = '') =>
  new ChatMessage({ messageType, messageContent, time: new Timestamp(1_700_000_000) });

const chat = (values: Partial<Conversation>, peer: Partial<ConversationMembers> = {}) =>
  observer(() => (
    <ConversationItem
      conversation={new Conversation({ members: [new ConversationMembers({ ...noura, ...peer })], ...values })}
      onTap={() => navigateNamed('/messages_screen', { id: 'mohammedalqahtani-nouraaldossary-listing707' })}
    />
  ));

export const AboutACampaign = chat(
  { campaignNumber: 'RL00707', lastMessage: message('USER_TEXT', 'البوابة رقم 14، سأنتظرك عندها.') },
  { unseenMessagesCount: 2, lastSeen: 'now' },
);
export const AboutAnOrder = chat({ orderNumber: 'RO00609', lastMessage: message('USER_VOICE') });
export const WithoutSubject = chat({ lastMessage: message('USER_IMAGE') });
export const WithTheSupport = chat(
  { isKpfSupport: true, ticketNumber: '1204', lastMessage: message('USER_FILE') },
  { unseenMessagesCount: 1 },
);
export const WithoutMessages = chat({ campaignNumber: 'RL00707' });
export const VeryLong = chat(
  { orderNumber: '1'.repeat(60), lastMessage: message('USER_TEXT', 'رسالة طويلة '.repeat(30)) },
  { name: 'روافد الشرق للخدمات العقارية '.repeat(5), unseenMessagesCount: 1234 },
);
