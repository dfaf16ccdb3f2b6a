import type { StoredMap } from '#wire/values.ts';
import { membersOf } from '../chats.ts';
import type { Trigger } from '../Services.ts';
import { coalescedRefresh } from './refresh.ts';

/**
 * Number of messages that the user has not seen in a chat, or 0 if the user has deleted the chat. Each member's
 * `unseen_messages_count` counts the messages that this member has sent and the other has not seen.
 */
function unseenBy(uid: unknown, chat: StoredMap | undefined): number {
  if (Array.isArray(chat?.hidden_for) && chat.hidden_for.includes(uid as string)) return 0;
  return membersOf(chat)
    .filter((member) => member.uid !== uid)
    .reduce((sum, { unseen_messages_count: count }) => sum + (Number(count) || 0), 0);
}

/**
 * JSON path to the numbers that `unseenBy` adds up. The database uses it to calculate the total for all chats of a
 * user, because loading thousands of chats would take long.
 */
const unseenJsonPath =
  '$ ? (!exists(@.hidden_for[*] ? (@ == $uid))).members[*] ? (@.uid != $uid).unseen_messages_count ? (@.type() == "number")';

const updateUnseenCount = coalescedRefresh(async ({ path: person, sum }) => {
  const uid = person.slice('users/'.length);
  const where = [{ key: 'members_ids', is: 'array-contains' as const, value: uid }];
  return { unseen_messages_count: await sum({ collection: 'conversations', where }, unseenJsonPath, { uid }) };
});

/** Updates the total number of unseen messages in the user documents of the chat's members. */
export const unseenMessages: Trigger = {
  name: 'unseenMessages',
  path: 'conversations/{conversation}',
  async run(services, { before, after }) {
    for (const { uid } of membersOf(after ?? before))
      if (unseenBy(uid, before) !== unseenBy(uid, after)) await updateUnseenCount(services, `users/${uid}`);
  },
};
