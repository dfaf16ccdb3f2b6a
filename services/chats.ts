// Reads and writes the chat documents for the services.

import type { Path } from '#wire/documents.ts';
import { supportUid } from '#wire/supportUid.ts';
import { GeoPoint, isStoredMap, type Stored, type StoredMap, Timestamp } from '#wire/values.ts';
import { lastSeenWrite } from './lastSeenWrite.ts';
import { normalizeText } from './normalizeText.ts';
import type { Services } from './Services.ts';
import type { Text } from './serverPages/language.ts';

export function membersOf(chat: StoredMap | undefined): StoredMap[] {
  return Array.isArray(chat?.members) ? chat.members.filter(isStoredMap) : [];
}

const supportName: Text = { ar: 'دعم فورلن', en: 'Vorlen support' };

export function nameOf({ uid, name }: StoredMap): Text {
  return uid === supportUid ? supportName : untranslated(`${name ?? ''}`);
}

/** Maximum length of a text in a chat document. A user can have hundreds of chats, which are loaded together. */
const maxTextLength = 500;

const shorten = (text: Stored | undefined): string | null =>
  typeof text === 'string' ? [...text].slice(0, maxTextLength).join('') : null;

/** Apps need these fields of the newest message for their list of chats. */
const textKeys = ['senderId', 'sender_image', 'messageType', 'messageContent', 'target', 'thumbnail', 'size', 'name'];
const booleanKeys = ['seen', 'hide_message_by_user', 'hide_message_by_provider'];

/**
 * Returns a copy of the newest message, to store in the chat's own document. All values get the types that apps expect,
 * since a single wrong one would make the chat disappear from the other member's list.
 */
export function toLastMessage(message: StoredMap, chat: StoredMap): StoredMap {
  // Support tickets keep the whole text, which is needed to recognize a ticket that is submitted twice.
  if (Array.isArray(chat.members_ids) && chat.members_ids.includes(supportUid)) return message;
  const { messageContent, time } = message;
  return {
    ...Object.fromEntries(textKeys.map((key) => [key, shorten(message[key])])),
    ...Object.fromEntries(booleanKeys.map((key) => [key, message[key] === true])),
    ...(messageContent instanceof GeoPoint && { messageContent }),
    time: time ?? null,
  };
}

/** Updates a chat member with current data from their user document. The support team has no such document. */
export function refreshMember(member: StoredMap, person: StoredMap = {}, before = person): StoredMap {
  if (member.uid === supportUid) return member;
  const { full_name, phone_number, user_image, provider_image, last_seen = member.last_seen } = person;
  // A chat shows either the user picture or the provider picture of a member. Keep showing the same kind. If both
  // pictures were identical, the kind is unknown, so show the one that has changed.
  const showsProviderImage = member.image && [before.provider_image, provider_image].includes(member.image);
  const hasNewUserImage = before.user_image === before.provider_image && user_image !== before.user_image;
  const image = showsProviderImage && !hasNewUserImage ? provider_image : user_image;
  return {
    ...member,
    name: shorten(full_name),
    phone_number: shorten(phone_number),
    image: shorten(image),
    last_seen: last_seen instanceof Timestamp ? last_seen : shorten(last_seen),
  };
}

/** Whether a name contains that of the support team. Ignores differences in spelling and punctuation. */
export function isNamedAsSupport(name: unknown): boolean {
  const letters = (text: string) => normalizeText(text).replace(/\P{L}/gu, '');
  return Object.values(supportName).some((reserved) => letters(`${name}`).includes(letters(reserved)));
}

/** Returns the route that opens a chat for one of its members. The last parameter describes the other member. */
export function chatRoute(id: string, { name, phone_number, last_seen, uid, image }: StoredMap): string {
  const lastSeen =
    last_seen instanceof Timestamp
      ? `Timestamp(seconds=${last_seen.seconds}, nanoseconds=${last_seen.nanoseconds})`
      : last_seen;
  const member = Object.entries({ name, phone_number, last_seen: lastSeen, uid, image })
    .map(([key, value]) => `${key}: ${encodeURIComponent(`${value ?? ''}`)}`)
    .join(', ');
  return `/messages_screen?message_sender={${member}}&id=${encodeURIComponent(id)}`;
}

/** Returns a text written by a user as it is, for both languages. */
const untranslated = (text: string): Text => ({ ar: text, en: text });

/** Labels for messages that are not text. The key is the second part of the `messageType`: "IMAGE" for "USER_IMAGE". */
const messageLabels: Record<string, Text> = {
  IMAGE: { ar: 'صورة', en: 'Image' },
  VIDEO: { ar: 'فيديو', en: 'Video' },
  VOICE: { ar: 'مقطع صوتي', en: 'Voice clip' },
  AUDIO: { ar: 'مقطع صوتي', en: 'Voice clip' },
  LOCATION: { ar: 'موقع', en: 'Location' },
  FILE: { ar: 'ملف', en: 'File' },
};

/** Returns the text of a message, or a label such as "Image" for a message that is not text. */
export function summaryOf({ messageType, messageContent }: StoredMap): Text {
  return messageLabels[`${messageType}`.split('_')[1] ?? ''] ?? untranslated(`${messageContent ?? ''}`);
}

/** Sends a text in the name of a chat member. Returns false without sending it if one member has blocked the other. */
export async function sendMessage(
  { documents }: Services,
  chat: Path,
  senderId: string,
  text: string,
): Promise<boolean> {
  const members = membersOf(await documents.read(chat)).map(({ uid }) => `${uid}`);
  if (await documents.read(`blocked_list/${members.sort().join('-')}`)) return false;
  await documents.add(`${chat}/messages`, {
    senderId,
    messageType: 'USER_TEXT',
    messageContent: text,
    seen: false,
    time: Timestamp.now(),
    hide_message_by_user: false,
    hide_message_by_provider: false,
  });
  // The support team has no account, and other users may have closed theirs.
  if (await documents.read(`users/${senderId}`)) await documents.write(lastSeenWrite(senderId));
  return true;
}
