import { isDeepStrictEqual } from 'node:util';
import type { Write } from '#wire/documents.ts';
import { isStoredMap, type StoredMap } from '#wire/values.ts';
import { membersOf, refreshMember } from '../chats.ts';
import type { Trigger } from '../Services.ts';

const profileKeys = ['full_name', 'phone_number', 'user_image', 'provider_image', 'last_seen'];

/**
 * Number of chats to update in one transaction. A user can have thousands of chats. Updating them one by one takes
 * long, and updating all at once would block other users.
 */
const chatsPerTransaction = 100;

/** Copies changes of a user's profile and of `last_seen` to their active chats, where the other members see them. */
const updateMembers: Trigger = {
  name: 'presence',
  path: 'users/{uid}',
  async run({ documents }, { params: { uid = '' }, before, after }) {
    if (!after || profileKeys.every((key) => isDeepStrictEqual(before?.[key], after[key]))) return;
    const chats = await documents.query({
      collection: 'conversations',
      where: [
        { key: 'members_ids', is: 'array-contains', value: uid },
        { key: 'is_active', is: 'equal', value: true },
      ],
    });
    for (let start = 0; start < chats.length; start += chatsPerTransaction) {
      const batch = chats.slice(start, start + chatsPerTransaction);
      await documents.transaction(async ({ read, write }) => {
        const person = await read(`users/${uid}`);
        const currentChats = await Promise.all(
          batch.map(async ({ path }) => ({ path, members: (await read(path))?.members })),
        );
        const writes = currentChats.flatMap(({ path, members }): Write[] => {
          if (!person || !Array.isArray(members)) return [];
          const updatedMembers = members.map((member) =>
            isStoredMap(member) && member.uid === uid ? refreshMember(member, person, before) : member,
          );
          return [{ kind: 'update', path, data: { members: updatedMembers } }];
        });
        await write(...writes);
      });
    }
  },
};

/**
 * Fills in the members of a new chat from their own profiles, because the app that creates a chat can write anything
 * about them.
 */
const fillInMembers: Trigger = {
  name: 'chatMembers',
  path: 'conversations/{conversation}',
  async run({ documents }, { path, before }) {
    if (before) return;
    await documents.transaction(async ({ read, write }) => {
      const members: StoredMap[] = [];
      for (const member of membersOf(await read(path)))
        members.push(refreshMember(member, await read(`users/${member.uid}`)));
      if (members.length) await write({ kind: 'update', path, data: { members } });
    });
  },
};

export const chatMembers = [updateMembers, fillInMembers];
