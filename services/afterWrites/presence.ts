import { isDeepStrictEqual } from 'node:util';
import { isStoredMap } from '#wire/values.ts';
import type { Trigger } from '../Services.ts';

/** In their chats, others see whether a person has the app open, or when they left it. */
export const presence: Trigger = {
  name: 'presence',
  path: 'users/{uid}',
  async run({ documents }, { at: { uid = '' }, before, after }) {
    const lastSeen = after?.last_seen;
    if (lastSeen === undefined || isDeepStrictEqual(before?.last_seen, lastSeen)) return;
    const chats = await documents.query({
      collection: 'conversations',
      where: [
        { key: 'members_ids', is: 'array-contains', value: uid },
        { key: 'is_active', is: 'equal', value: true },
      ],
    });
    for (const { path } of chats)
      await documents.transaction(async ({ read, write }) => {
        const members = (await read(path))?.members;
        if (!Array.isArray(members)) return;
        const now = members.map((member) =>
          isStoredMap(member) && member.uid === uid ? { ...member, last_seen: lastSeen } : member,
        );
        await write({ kind: 'update', path, data: { members: now } });
      });
  },
};
