import { beforeEach, expect, test } from 'vitest';
import { serviceAddress } from '#platform/address.ts';
import { identity } from '#platform/identity.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { firstValueOf } from '../data/subscribable.ts';
import { tr } from '../localization/tr.ts';
import { MessagesRepo } from './MessagesRepo.ts';

const repo = MessagesRepo.instance;
const { documents } = await servicesForTests();
let omar: string;
let sara: string;
let chat: string;

beforeEach(async () => {
  [omar, sara] = [uniqueId('omar'), uniqueId('sara')];
  chat = `${omar}-${sara}-null`;
  await documents.write({ kind: 'replace', path: `conversations/${chat}`, data: { members_ids: [omar, sara] } });
  await signInAs(omar);
});

const readContents = async () =>
  (await firstValueOf(repo.getConversationMessagesStream(chat))).map(({ messageContent }) => messageContent);

test('one’s own message is deleted for both members, a message of the other member only for oneself', async () => {
  await repo.sendText('mine', chat);
  await signInAs(sara);
  await repo.sendText('hers', chat);
  expect(await readContents()).toEqual(['hers', 'mine']);

  await signInAs(omar);
  const [hers, mine] = await firstValueOf(repo.getConversationMessagesStream(chat));
  await repo.deleteChatMessage(chat, `${hers?.id}`, sara);
  expect(await readContents()).toEqual([tr('This message was deleted'), 'mine']);
  await repo.deleteChatMessage(chat, `${mine?.id}`, omar);
  await signInAs(sara);
  expect(await readContents()).toEqual(['hers', tr('This message was deleted')]);
});

test('files with the same name are stored separately, in the folder of the sender', async () => {
  const files = [new File(['first'], 'plan.pdf'), new File(['second'], 'plan.pdf'), new File(['film'], 'tour.mp4')];
  const addresses = await Promise.all(files.map((file) => repo.uploadFileToChat(file, chat)));
  const contents = addresses.map(async (address) => (await fetch(serviceAddress(address))).text());
  expect(await Promise.all(contents)).toEqual(['first', 'second', 'film']);
  for (const address of addresses)
    expect(decodeURIComponent(address)).toMatch(new RegExp(`users/${omar}/conversations_files/${chat}/\\d{16}\\?`));

  identity.signOut();
  await expect(repo.uploadFileToChat(new File([''], 'plan.pdf'), chat)).rejects.toMatchObject({ code: 'signed-out' });
});
