import { expect, test } from 'vitest';
import { servicesForTests, uniqueId } from '#testing/services.ts';
import { type StoredMap, Timestamp } from '#wire/values.ts';

test('active chats show when each member was last seen', async () => {
  const { documents } = await servicesForTests();
  const [sara, omar] = [uniqueId('sara'), uniqueId('omar')];
  const members = [
    { uid: sara, name: 'Sara', last_seen: 'now' },
    { uid: omar, name: 'Omar', last_seen: 'now' },
  ];
  const chat = { members_ids: [sara, omar], members };
  const [active, quiet] = [`conversations/${sara}active`, `conversations/${sara}quiet`];
  await documents.write(
    { kind: 'replace', path: `users/${sara}`, data: { full_name: 'Sara' } },
    { kind: 'replace', path: `users/${omar}`, data: { full_name: 'Omar', last_seen: 'now' } },
    { kind: 'replace', path: active, data: { ...chat, is_active: true } },
    { kind: 'replace', path: quiet, data: { ...chat, is_active: false } },
  );
  await documents.settled();
  const left = new Timestamp(1_700_000_000, 5);
  await documents.write({ kind: 'update', path: `users/${omar}`, data: { last_seen: left } });
  await documents.settled();
  expect(await documents.read(active)).toMatchObject({ members: [members[0], { ...members[1], last_seen: left }] });
  expect(await documents.read(quiet)).toMatchObject({ members });
});

test('chats take the names of their members from the profiles, not from the user who created the chat', async () => {
  const { documents } = await servicesForTests();
  const [sara, omar] = [uniqueId('sara'), uniqueId('omar')];
  const path = `conversations/${omar}-${sara}-null`;
  const images = { user_image: 'omar.svg', provider_image: 'workshop.svg' };
  await documents.write(
    { kind: 'replace', path: `users/${sara}`, data: { full_name: 'Sara', user_image: 'sara.svg' } },
    { kind: 'replace', path: `users/${omar}`, data: { full_name: 'Omar', ...images } },
    {
      kind: 'replace',
      path,
      data: {
        members_ids: [sara, omar],
        members: [
          { uid: sara, name: 'Vorlen support', image: 'logo.svg' },
          { uid: omar, name: 'The bank', image: 'workshop.svg' },
        ],
        is_active: true,
      },
    },
  );
  const members = async () => {
    await documents.settled();
    const stored = (await documents.read(path))?.members as StoredMap[];
    return stored.map(({ name, image }) => [name, image]);
  };
  expect(await members()).toEqual([
    ['Sara', 'sara.svg'],
    ['Omar', 'workshop.svg'],
  ]);
  const data = { full_name: 'Omar Ali', provider_image: 'shop.svg' };
  await documents.write({ kind: 'update', path: `users/${omar}`, data });
  expect(await members()).toEqual([
    ['Sara', 'sara.svg'],
    ['Omar Ali', 'shop.svg'],
  ]);

  // If both roles have the same picture, changing either one changes the picture in the chat.
  const pictureOf = async (data: StoredMap) => {
    await documents.write({ kind: 'update', path: `users/${omar}`, data });
    return (await members())[1]?.[1];
  };
  expect(await pictureOf({ user_image: 'shop.svg' })).toBe('shop.svg');
  expect(await pictureOf({ user_image: 'omar2.svg' })).toBe('omar2.svg');
  expect(await pictureOf({ provider_image: 'omar2.svg' })).toBe('omar2.svg');
  expect(await pictureOf({ provider_image: 'shop2.svg' })).toBe('shop2.svg');
});
