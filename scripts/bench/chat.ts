// Measures how long a message takes to reach the other phone and how long a chat takes to open, in short and long
// chats.

import { fileURLToPath } from 'node:url';
import { when } from 'mobx';
import { MessagesRepo } from '#core/repositories/MessagesRepo.ts';
import { MessageHistory } from '#core/screens/chat/MessageHistory.ts';
import { Connection } from '#platform/connection.ts';
import { Documents } from '#platform/documents.ts';
import { Identity, identity } from '#platform/identity.ts';
import { Preferences } from '#platform/preferences.ts';
import { readSettings } from '#services/settings.ts';
import { startServices } from '#services/start.ts';
import { newId } from '#wire/newId.ts';
import { type StoredMap, Timestamp } from '#wire/values.ts';
import { bareRoundTrip, medianOf, medianTime, ms, runs, timeOf, withServices } from '../measuring.ts';

const members = ['omar', 'sara'];
const chatOf = (length: number) => `${members.join('-')}-${length}`;
/** Numbers of messages: in a new chat, in a chat of one page, and in a chat that is a year old. */
const lengths = [10, 50, 10_000];
const yearSeconds = 365 * 24 * 3600;

const message = (time: Timestamp) => ({
  senderId: 'omar',
  messageType: 'USER_TEXT',
  messageContent: 'x'.repeat(60),
  seen: true,
  time,
});

async function serve(): Promise<void> {
  const { address, identity, documents } = await startServices(readSettings());
  const now = Math.floor(Date.now() / 1000);
  for (const length of lengths) {
    const chat = `conversations/${chatOf(length)}`;
    const data = { members_ids: members, members: members.map((uid) => ({ uid })), is_active: true };
    await documents.write({ kind: 'replace', path: chat, data });
    for (let from = 0; from < length; from += 500)
      await documents.write(
        ...Array.from({ length: Math.min(500, length - from) }, (_, n) => ({
          kind: 'replace' as const,
          path: `${chat}/messages/m${from + n}`,
          data: message(new Timestamp(now - Math.floor((yearSeconds * (length - from - n)) / length))),
        })),
      );
  }
  await documents.settled();
  const [omar, sara] = await Promise.all(members.map((uid) => identity.createCustomToken(uid)));
  process.send?.({ address, omar, sara });
}

async function measure({ omar, sara }: { address: string; omar: string; sara: string }): Promise<void> {
  await identity.signIn(sara);
  const writer = new Identity(new Preferences());
  await writer.signIn(omar);
  const phone = new Documents(new Connection(writer));
  const write = (path: string, data: StoredMap) => phone.write({ kind: 'replace', path, data });

  const opening = (length: number) =>
    medianTime(() => MessagesRepo.instance.getConversationMessagesPage(chatOf(length), { limit: 50 }));
  const [newestOfFew, newestOfMany] = [await opening(50), await opening(10_000)];
  const roundTrip = await bareRoundTrip();

  const chats = lengths.map((length) => ({
    length,
    history: new MessageHistory(chatOf(length)),
    durations: [] as number[],
  }));
  for (const { history } of chats) await history.loadMore();
  const plainWrites: number[] = [];
  // Alternate between the chats, so that a busy machine slows all of them down equally.
  for (let time = 0; time < runs; time++) {
    plainWrites.push(await timeOf(write('users/omar/clients/client', { n: time })));
    for (const { length, history, durations } of chats) {
      const id = newId();
      const arrived = when(() => history.messages[0]?.id === id);
      const written = write(`conversations/${chatOf(length)}/messages/${id}`, message(Timestamp.now()));
      durations.push(await timeOf(arrived));
      await written;
      // Wait until all work caused by this message is finished, because real users also pause between messages.
      await new Promise((resolve) => setTimeout(resolve, 30));
    }
  }
  for (const { history } of chats) history.dispose();
  const [short = 0, page = 0, long = 0] = chats.map(({ durations }) => medianOf(durations));

  console.info('Time until a message reaches the other phone');
  const limit = 3 * roundTrip + 5 * medianOf(plainWrites);
  console.info(
    `  in a chat with 50 messages: ${ms(page)} (limit ${ms(limit)}: three round trips and five plain writes)`,
  );
  console.info(
    `  in a chat with 10,000 messages: ${ms(long)} (limit ${ms(1.5 * short)}: 1.5 times as long as with 10)`,
  );
  console.info('Time to load the newest page');
  console.info(
    `  of a chat with 10,000 messages: ${ms(newestOfMany)} (limit ${ms(2 * newestOfFew)}: twice as long as with 50)`,
  );
}

await (process.argv[2] === 'serve' ? serve() : withServices(fileURLToPath(import.meta.url), measure));
