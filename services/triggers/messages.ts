import { isDeepStrictEqual } from 'node:util';
import { supportUid } from '#wire/supportUid.ts';
import { isStoredMap, type Stored, type StoredMap } from '#wire/values.ts';
import { chatRoute, membersOf, nameOf, refreshMember, summaryOf, toLastMessage } from '../chats.ts';
import { textFor } from '../notify.ts';
import type { Services, Trigger } from '../Services.ts';
import { coalescedRefresh } from './refresh.ts';

/** A new message brings a deleted chat back into the lists of both members. */
const listedAgain = {
  is_active: true,
  hide_conversation_from_user: false,
  hide_conversation_from_provider: false,
  hidden_for: [],
};

const updateChat = coalescedRefresh(async ({ path: chat, document, query, count }) => {
  const collection = `${chat}/messages`;
  const [newest] = await query({ collection, order: [{ key: 'time', descending: true }], limit: 1 });
  const unseenOf = (uid: Stored) =>
    count({
      collection,
      where: [
        { key: 'seen', is: 'equal', value: false },
        { key: 'senderId', is: 'equal', value: uid },
      ],
    });
  const members = await Promise.all(
    membersOf(document).map(async (member) => ({
      ...member,
      unseen_messages_count: await unseenOf(member.uid ?? null),
    })),
  );
  const last_message = newest ? toLastMessage(newest.data, document) : null;
  const hasNewMessage = newest !== undefined && !isDeepStrictEqual(newest.data.time, timeOf(document.last_message));
  return { last_message, members, ...(hasNewMessage && listedAgain) };
});

const timeOf = (message: Stored | undefined) => (isStoredMap(message) ? message.time : undefined);

/**
 * Copies the newest message to the chat's document, and counts the unseen messages that each member has sent. Sends a
 * push notification to the recipient of a new message.
 */
export const messages: Trigger = {
  name: 'messages',
  path: 'conversations/{conversation}/messages/{message}',
  async run(services, { path, params: { conversation = '' }, before }) {
    await updateChat(services, `conversations/${conversation}`);
    const message = before ? undefined : await services.documents.read(path);
    if (message && message.seen !== true) await pushToReader(services, conversation, message);
  },
};

async function pushToReader({ documents, push }: Services, id: string, message: StoredMap): Promise<void> {
  const members = membersOf(await documents.read(`conversations/${id}`));
  const senderInChat = members.find(({ uid }) => uid === message.senderId);
  const readerUid = members.find(({ uid }) => uid !== message.senderId)?.uid;
  if (!senderInChat || typeof readerUid !== 'string') return;
  const senderAccount = await documents.read(`users/${senderInChat.uid}`);
  if (!senderAccount && senderInChat.uid !== supportUid) return;
  const sender = refreshMember(senderInChat, senderAccount);
  const reader = await documents.read(`users/${readerUid}`);
  await push.send(readerUid, {
    notification: {
      title: textFor(reader, nameOf(sender)),
      body: textFor(reader, summaryOf(message)),
    },
    data: { route: chatRoute(id, sender) },
  });
}
