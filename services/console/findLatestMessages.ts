import type { FoundDocument } from '#wire/documents.ts';
import { Timestamp } from '#wire/values.ts';
import { membersOf, nameOf, summaryOf } from '../chats.ts';
import type { Services } from '../Services.ts';
import type { Remark } from './createDecisionSection.tsx';

/** Finds the last 20 messages of a chat, in the order in which they were sent. */
export async function findLatestMessages({ documents }: Services, { path, data }: FoundDocument): Promise<Remark[]> {
  const newest = await documents.query({
    collection: `${path}/messages`,
    order: [{ key: 'time', descending: true }],
    limit: 20,
  });
  const members = membersOf(data);
  return newest
    .reverse()
    .filter(({ data }) => data.hide_message_by_user !== true)
    .map(({ data }) => ({
      author: nameOf(members.find(({ uid }) => uid === data.senderId) ?? {}),
      text: summaryOf(data),
      time: data.time instanceof Timestamp ? data.time : undefined,
    }));
}
