import { beforeEach, expect, test } from 'vitest';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { AppUser } from '../../models/AppUser.ts';
import { navigateRemoveUntil, stack } from '../../navigation/navigation.ts';
import { registerRoutes } from '../../navigation/routes.ts';
import { SettingsProvider } from '../../services/SettingsProvider.ts';
import { notices } from '../../widgets/notices/notices.ts';
import { type OpenedChat, openChat } from './openChat.ts';

const { documents } = await servicesForTests();

let openedChats: { id?: string | undefined; chat: OpenedChat | undefined }[] = [];
registerRoutes({
  '/messages_screen': ({ id }, chat) => {
    openedChats.push({ id, chat });
    return 'chat';
  },
});

let uid: string;
let peer: string;

beforeEach(async () => {
  uid = uniqueId('a');
  peer = uniqueId('b');
  openedChats = [];
  const images = { user_image: 'person.svg', provider_image: 'provider.svg' };
  await documents.write(
    { kind: 'replace', path: `users/${peer}`, data: { uid: peer, full_name: 'Reem', ...images } },
    {
      kind: 'replace',
      path: `campaigns/${uid}villa`,
      data: { id: `${uid}villa`, campaign_number: 'RL00707', area: 1 },
    },
  );
  await signInAs(uid, { uid, full_name: 'Sara' });
  SettingsProvider.instance.setAppUser(new AppUser({ uid, fullName: 'Sara' }));
  navigateRemoveUntil('ratings');
});

const storedChatIds = async () =>
  (
    await documents.query({
      collection: 'conversations',
      where: [{ key: 'members_ids', is: 'array-contains', value: uid }],
    })
  ).map(({ id }) => id);

test('a new chat is stored before it opens, and is created only once', async () => {
  await Promise.all([openChat(peer), openChat(peer)]);
  const id = `${[uid, peer].toSorted().join('-')}-null`;
  expect(openedChats).toMatchObject([
    { id, chat: { conversationMember: { uid: peer, name: 'Reem', image: 'provider.svg' } } },
  ]);
  expect(await storedChatIds()).toEqual([id]);

  await openChat(peer, {}, { orderStatus: 'started' });
  expect(openedChats[1]).toMatchObject({ id, chat: { orderStatus: 'started' } });
  expect(await storedChatIds()).toEqual([id]);
});

test('the other user is an advertiser in a chat about a campaign, also if the campaign id is empty', async () => {
  await openChat(peer, { campaignId: `${uid}villa` });
  await openChat(peer, { campaignId: '' });
  const asAdvertiser = { chat: { conversationMember: { image: 'person.svg' } } };
  expect(openedChats).toMatchObject([asAdvertiser, asAdvertiser]);
  const pair = [uid, peer].toSorted().join('-');
  expect((await storedChatIds()).toSorted()).toEqual([`${pair}-`, `${pair}-${uid}villa`]);
});

test('guests are asked to sign in, failures and blocks show a notice, and no chat opens if the user has left the screen', async () => {
  const shownSnackBar = () => notices.visibleNotices.find(({ kind }) => kind === 'snackBar');
  const before = shownSnackBar();
  await openChat('nobody');
  const failure = shownSnackBar();
  const block = `blocked_list/${[uid, peer].toSorted().join('-')}`;
  await documents.write({ kind: 'replace', path: block, data: { blocker_id: peer } });
  await openChat(peer);
  expect(new Set([before, failure, shownSnackBar()]).size).toBe(3);
  expect(await storedChatIds()).toEqual([]);
  await documents.write({ kind: 'delete', path: block });

  const opening = openChat(peer);
  navigateRemoveUntil('home');
  await opening;

  SettingsProvider.instance.setAppUser(undefined);
  await openChat(peer);
  expect([openedChats, stack.openEntries.map(({ kind }) => kind)]).toEqual([[], ['screen', 'dialog']]);
});
