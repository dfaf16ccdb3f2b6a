import { reaction } from 'mobx';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { GeoPoint, type StoredMap } from '#wire/values.ts';
import { ChatMessage } from '../../models/ChatMessage.ts';
import { stack } from '../../navigation/navigation.ts';
import { DynamicLinkService } from '../../services/DynamicLinkService.ts';
import { notices } from '../notices/notices.ts';
import { MessageItemProvider } from './MessageItemProvider.ts';

const { documents, files } = await servicesForTests();

let uid: string;

beforeEach(async () => {
  uid = uniqueId('reader');
  await signInAs(uid, { uid });
});
afterEach(() => vi.restoreAllMocks());

const startItem = (message: Partial<ChatMessage>) => {
  const item = new MessageItemProvider(new ChatMessage(message));
  void item.start();
  return item;
};

test.each([
  ['https://vorlen.example/villa?id=7#pictures', true],
  ['tel:+966500000001', true],
  ['javascript:alert(1)', false],
  ['data:text/html,hello', false],
  ['/HomeScreen', false],
  ['www.vorlen.example', false],
  ['https://vorlen.example is our page', false],
  ['ملاحظة: غدًا', false],
])('"%s" is a link: %s', (messageContent, isLink) => {
  expect(startItem({ messageType: 'USER_TEXT', messageContent }).isLink).toBe(isLink);
  expect(startItem({ messageType: 'USER_IMAGE', messageContent }).isLink).toBe(false);
});

test('files with the same name are downloaded and opened separately', async () => {
  const opened = vi.spyOn(DynamicLinkService.instance, 'launchURL').mockReturnValue(true);
  const addresses = await Promise.all(
    ['one', 'two'].map((name) => files.put(`users/${uid}/${name}`, Buffer.from(`%PDF-${name}${'.'.repeat(200_000)}`))),
  );
  const [one, two] = addresses.map((messageContent) =>
    startItem({ id: 'message1', messageType: 'USER_FILE', messageContent, name: 'offer.pdf' }),
  ) as [MessageItemProvider, MessageItemProvider];

  const progress: (number | undefined)[] = [];
  const stop = reaction(
    () => one.downloadProgress,
    (percent) => progress.push(percent),
  );
  await Promise.all([one.openFile(), one.openFile()]);
  stop();
  expect(progress.slice(-2)).toEqual([100, undefined]);
  expect(progress.slice(0, -1)).toEqual(progress.slice(0, -1).toSorted((a, b) => Number(a) - Number(b)));
  expect([one.isFileDownloaded, two.isFileDownloaded, opened.mock.calls]).toEqual([true, false, []]);

  await one.openFile();
  await two.openFile();
  await two.openFile();
  expect(opened.mock.calls).toEqual([[addresses[0]], [addresses[1]]]);
});

test('a picture opens in the app as soon as it is downloaded, unless the user has left the chat', async () => {
  const picture = Buffer.from([0xff, 0xd8, 0xff, 0xe0]);
  const messageContent = await files.put(`users/${uid}/picture.pdf`, picture);
  const screens = stack.screens.length;
  const closedItem = startItem({ id: 'message1', messageType: 'USER_FILE', messageContent });
  const download = closedItem.openFile();
  closedItem.dispose();
  await download;
  expect(stack.screens.length).toBe(screens);
  await startItem({ id: 'message1', messageType: 'USER_FILE', messageContent }).openFile();
  expect(stack.screens.length).toBe(screens + 1);
});

test('a failed download shows a notice, and the file can be downloaded again', async () => {
  const item = startItem({
    id: 'message1',
    messageType: 'USER_FILE',
    messageContent: '/services/files/o/none?token=1',
  });
  await item.openFile();
  expect([item.isDownloading, item.downloadProgress, item.isFileDownloaded]).toEqual([false, undefined, false]);
  expect(notices.visibleNotices).toMatchObject([{ kind: 'snackBar' }]);
});

test('a voice message that failed to load plays on the next tap', async () => {
  let isOffline = true;
  // Simulates an audio element. Like a real one, it never plays again after it has failed to load.
  class FakeAudio extends EventTarget {
    readonly isBroken = isOffline;
    paused = true;
    pause() {
      this.paused = true;
    }
    async play() {
      if (this.isBroken) throw new DOMException('No source.', 'NotSupportedError');
      this.paused = false;
      this.dispatchEvent(new Event('play'));
    }
  }
  vi.stubGlobal('Audio', FakeAudio);
  const item = startItem({ id: 'message1', messageType: 'USER_VOICE', messageContent: '/services/files/o/clip' });
  await item.playAudio();
  expect(item.isPlaying).toBe(false);
  isOffline = false;
  await item.playAudio();
  expect(item.isPlaying).toBe(true);
  vi.unstubAllGlobals();
});

test.each([
  ['the user’s own', true, { hide_message_by_user: true, hide_message_by_provider: true }],
  ['another user’s', false, { hide_message_by_provider: true }],
])('deletes %s message', async (_whose, isOwn, hidden: StoredMap) => {
  const peer = uniqueId('peer');
  const chat = `${[uid, peer].toSorted().join('-')}-null`;
  const senderId = isOwn ? uid : peer;
  const path = `conversations/${chat}/messages/message1`;
  await documents.write(
    { kind: 'replace', path: `conversations/${chat}`, data: { members_ids: [uid, peer] } },
    { kind: 'replace', path, data: { senderId } },
  );
  await startItem({ id: 'message1', senderId, messageType: 'USER_TEXT' }).deleteMessage(chat);
  expect(await documents.read(path)).toEqual({ senderId, ...hidden });
});

test('a location is copied as latitude and longitude', () => {
  expect(startItem({ messageType: 'USER_LOCATION', messageContent: new GeoPoint(24.5, 46.5) }).content).toBe(
    '24.5,46.5',
  );
});
