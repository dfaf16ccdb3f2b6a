import { expect, test } from 'vitest';
import { newPerson, servicesForTests } from '#testing/services.ts';
import { Timestamp } from '#wire/values.ts';

test('active chats tell when each of the two was last seen', async () => {
  const { documents } = await servicesForTests();
  const [sara, omar] = [newPerson('sara'), newPerson('omar')];
  const members = [
    { uid: sara, name: 'Sara', last_seen: 'now' },
    { uid: omar, name: 'Omar', last_seen: 'now' },
  ];
  const chat = { members_ids: [sara, omar], members };
  const [active, quiet] = [`conversations/${sara}active`, `conversations/${sara}quiet`];
  await documents.write(
    { kind: 'replace', path: `users/${omar}`, data: { last_seen: 'now' } },
    { kind: 'replace', path: active, data: { ...chat, is_active: true } },
    { kind: 'replace', path: quiet, data: { ...chat, is_active: false } },
  );
  const left = new Timestamp(1_700_000_000, 5);
  await documents.write({ kind: 'update', path: `users/${omar}`, data: { last_seen: left } });
  await documents.settled();
  expect(await documents.read(active)).toMatchObject({ members: [members[0], { ...members[1], last_seen: left }] });
  expect(await documents.read(quiet)).toMatchObject({ members });
});
