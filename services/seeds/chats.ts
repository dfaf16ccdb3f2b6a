// The chats of one user about advertisements and an order.

import { supportUid } from '#wire/supportUid.ts';
import { GeoPoint, type StoredMap, type Timestamp } from '#wire/values.ts';
import { mohammed, personOf, phoneOf } from './people.ts';
import type { Seed, SeedContext } from './Seed.ts';

type Message = {
  sender: string;
  /** Type of the message. Undefined for a text. */
  type?: 'IMAGE' | 'VIDEO' | 'VOICE' | 'LOCATION' | 'FILE';
  /** For a file, its name in `pictures/`. */
  content: string | GeoPoint;
  more?: StoredMap;
  /** For a video, the name of its thumbnail in `pictures/`. */
  thumbnail?: string;
  /** Days since the previous message. Undefined if this one follows within minutes. */
  daysLater?: number;
};

export type Chat = {
  /** The user who was written to, then the one who started the chat. */
  members: [string, string];
  /** Id and number of the advertisement, order or ticket that the chat is about, as chats store them. */
  about: { [Key in `${'campaign' | 'order' | 'ticket'}_${'id' | 'number'}`]?: string };
  /** Days since the last message. */
  daysAgo: number;
  /** Number of unread messages at the end. */
  unseen?: number;
  messages: Message[];
  more?: StoredMap;
};

const noura = 'nouraaldossary';
const offers = 'vorlenoffers';
const reem = 'reemalasiri';

const allChats: Chat[] = [
  {
    members: [noura, mohammed],
    about: { campaign_id: 'listing707', campaign_number: 'RL00707' },
    daysAgo: 0.02,
    unseen: 2,
    messages: [
      { sender: mohammed, content: 'السلام عليكم أستاذة نورة، هل الفيلا في النرجس ما زالت متاحة؟' },
      { sender: noura, content: 'وعليكم السلام، نعم متاحة، والمفتاح عندي.' },
      { sender: noura, type: 'IMAGE', content: 'properties/majlis-02.jpg' },
      { sender: noura, content: 'هذا المجلس، وأرسل لك المخطط أيضًا.' },
      {
        sender: noura,
        type: 'FILE',
        content: 'chats/floor-plan.pdf',
        more: { name: 'مخطط الدور الأرضي.pdf', size: '0.06 ميجابايت' },
      },
      {
        sender: mohammed,
        type: 'VOICE',
        content: 'chats/voice-message.wav',
        more: { duration_in_milliseconds: 6334 },
      },
      { sender: noura, content: 'غدًا الساعة الخامسة، هل يناسبك؟' },
      { sender: mohammed, content: 'يناسبني، شكرًا لك.' },
      {
        sender: noura,
        content: 'البوابة رقم 12.',
        more: { hide_message_by_user: true, hide_message_by_provider: true },
      },
      {
        sender: noura,
        type: 'LOCATION',
        content: new GeoPoint(24.86412, 46.66127),
        more: { name: 'حي النرجس، الرياض' },
      },
      { sender: noura, content: 'البوابة رقم 14، سأنتظرك عندها.' },
    ],
  },
  {
    members: [offers, mohammed],
    about: { campaign_id: 'listing702', campaign_number: 'RL00702' },
    daysAgo: 3.2,
    messages: [
      { sender: mohammed, content: 'Hello. Is the rest house west of Riyadh still available?' },
      { sender: offers, content: 'Hello Mohammed, yes, it is.' },
      { sender: mohammed, content: 'Is there any shade by the pool? The children will be there all day.' },
      { sender: offers, content: 'There is, and there is a garden around it too. We made a short video on Sunday.' },
      {
        sender: offers,
        type: 'VIDEO',
        content: 'properties/rest-house.mp4',
        thumbnail: 'properties/rest-house-01.jpg',
      },
      { sender: mohammed, content: 'It looks lovely. Is the price negotiable?' },
      { sender: offers, content: 'A little. Send us your offer and we will put it to the owner.' },
      { sender: mohammed, content: 'Thank you. I will talk to my family first.' },
    ],
  },
  {
    members: [reem, mohammed],
    about: { order_id: 'order609', order_number: 'RO00609' },
    daysAgo: 0.05,
    unseen: 2,
    messages: [
      { sender: mohammed, content: 'أهلًا ريم، وصلني عرضك على تجديد الشقة. هل يشمل الأرضية؟' },
      { sender: reem, content: 'أهلًا بك، نعم يشملها. هذا التفصيل.' },
      {
        sender: reem,
        type: 'FILE',
        content: 'chats/quote-1.pdf',
        more: { name: 'عرض السعر.pdf', size: '0.02 ميجابايت' },
      },
      { sender: mohammed, content: 'هل توجد أرضية أقل سعرًا؟' },
      { sender: reem, content: 'النوع الثاني متين أيضًا، وينقص العرض به 400 ريال.' },
      {
        sender: reem,
        type: 'FILE',
        content: 'chats/quote-2.pdf',
        more: { name: 'عرض السعر.pdf', size: '0.02 ميجابايت' },
      },
    ],
  },
];

export const chats: Seed = {
  name: 'chats',
  async documents(context) {
    return Object.assign({}, ...(await Promise.all(allChats.map((chat) => documentsOf(chat, context)))));
  },
};

/**
 * Returns the documents of a chat and its messages. Triggers add the last message and the number of unseen messages to
 * the chat.
 */
export async function documentsOf(chat: Chat, context: SeedContext): Promise<Record<string, StoredMap>> {
  const { members, about, messages, unseen = 0, more } = chat;
  const id = chatId(chat);
  const documents: Record<string, StoredMap> = {
    [`conversations/${id}`]: {
      is_end: false,
      sender_name: 'Vorlen',
      sender_image: 'packages/vorlen_mobile_core/assets/images/logos/logo.png',
      last_message: null,
      unread_message: 1,
      members_ids: members,
      members: await Promise.all(members.map((uid) => memberOf(uid, context))),
      is_active: true,
      uid: id,
      order_id: null,
      campaign_id: null,
      ticket_id: null,
      order_number: null,
      campaign_number: null,
      ticket_number: null,
      is_kpf_support: members.includes(supportUid),
      hide_conversation_from_user: false,
      hide_conversation_from_provider: false,
      ...about,
      ...more,
    },
  };
  const ages = agesOf(chat);
  for (const [n, message] of messages.entries()) {
    const messagesAfter = messages.length - 1 - n;
    const time = context.daysAgo(ages[n] ?? 0);
    documents[`conversations/${id}/messages/message${n + 1}`] = await messageOf(
      message,
      time,
      messagesAfter >= unseen,
      context,
    );
  }
  return documents;
}

/** Returns the age of each message, in days. */
function agesOf({ messages, daysAgo }: Chat): number[] {
  const ages: number[] = [];
  let age = daysAgo;
  for (const { daysLater } of messages.toReversed()) {
    ages.push(age);
    // Replies take two and five minutes alternately.
    age += daysLater ?? (ages.length % 2 ? 5 : 2) / (24 * 60);
  }
  return ages.reverse();
}

export function chatId({ members, about }: Pick<Chat, 'members' | 'about'>): string {
  return [...members.toSorted(), about.campaign_id ?? about.order_id ?? about.ticket_id].join('-');
}

async function messageOf(
  { sender, type, content, thumbnail, more }: Message,
  time: Timestamp,
  seen: boolean,
  { picture }: SeedContext,
): Promise<StoredMap> {
  const isFile = type !== undefined && typeof content === 'string';
  return {
    senderId: sender,
    messageType: `USER_${type ?? 'TEXT'}`,
    messageContent: isFile ? await picture(content) : content,
    seen,
    time,
    duration_in_milliseconds: 0,
    thumbnail: thumbnail ? await picture(thumbnail) : null,
    size: null,
    name: null,
    hide_message_by_user: false,
    hide_message_by_provider: false,
    ...more,
  };
}

/** The support team as a member of a chat. It has no account. */
export const support: StoredMap = {
  name: 'Vorlen support',
  last_seen: 'now',
  uid: supportUid,
  image: '/pictures/logo.svg',
  unseen_messages_count: 0,
  phone_number: null,
};

async function memberOf(uid: string, { picture, daysAgo }: SeedContext): Promise<StoredMap> {
  if (uid === supportUid) return support;
  const person = personOf(uid);
  return {
    name: person.name,
    last_seen: daysAgo(person.lastSeenDaysAgo),
    uid,
    image: await picture(`people/${person.picture}.svg`),
    unseen_messages_count: 0,
    phone_number: phoneOf(person),
  };
}
