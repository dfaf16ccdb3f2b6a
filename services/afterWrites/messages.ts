import { supportUid } from '#wire/supportUid.ts';
import type { Stored, StoredMap } from '#wire/values.ts';
import { asTheyAre, chatRoute, lastWordOf, membersOf, nameOf, summaryOf } from '../chats.ts';
import { wordsFor } from '../notify.ts';
import type { Services, Trigger } from '../Services.ts';
import { refresher } from './refresh.ts';

/** Whoever deleted the chat has it back with the next message. */
const list = refresher(async () => ({
  is_active: true,
  hide_conversation_from_user: false,
  hide_conversation_from_provider: false,
  hidden_for: [],
}));

const sumUp = refresher(async (query, chat, document, count) => {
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
  return { last_message: newest ? lastWordOf(newest.data, document) : null, members };
});

/** Chats tell their newest message and how many each member has sent unseen, and the reader hears of a new one. */
export const messages: Trigger = {
  name: 'messages',
  path: 'conversations/{conversation}/messages/{message}',
  async run(services, { at: { conversation = '' }, before, after }) {
    const chat = `conversations/${conversation}`;
    const isNew = before === undefined;
    await sumUp(services, chat);
    if (!isNew) return;
    await list(services, chat);
    if (after) await pushToReader(services, conversation, after);
  },
};

async function pushToReader({ documents, push }: Services, id: string, message: StoredMap): Promise<void> {
  const members = membersOf(await documents.read(`conversations/${id}`));
  const member = members.find(({ uid }) => uid === message.senderId);
  const reader = members.find(({ uid }) => uid !== message.senderId)?.uid;
  if (!member || typeof reader !== 'string') return;
  const writer = await documents.read(`users/${member.uid}`);
  if (!writer && member.uid !== supportUid) return;
  const sender = asTheyAre(member, writer);
  const person = await documents.read(`users/${reader}`);
  await push.send(reader, {
    notification: {
      title: wordsFor(person, nameOf(sender)),
      body: wordsFor(person, summaryOf(message)),
    },
    data: { route: chatRoute(id, sender) },
  });
}
