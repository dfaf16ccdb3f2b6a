import { beforeEach, expect, test, vi } from 'vitest';
import { documents as appDocuments } from '#platform/documents.ts';
import { identity } from '#platform/identity.ts';
import { type Microphone, microphone } from '#platform/microphone.ts';
import { tabPreferences } from '#platform/preferences.ts';
import { visibility } from '#platform/visibility.ts';
import { loseNextResponse } from '#testing/loseNextResponse.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { ServiceError } from '#wire/documents.ts';
import { MessagesRepo, textMessage } from '../../repositories/MessagesRepo.ts';
import { Outbox } from './Outbox.ts';
import { RecordedClip } from './RecordedClip.ts';
import { VoiceRecorder } from './VoiceRecorder.ts';

const { documents } = await servicesForTests();
const outbox = Outbox.instance;
let chat: string;

beforeEach(async () => {
  const [omar, sara] = [uniqueId('omar'), uniqueId('sara')];
  chat = `${omar}-${sara}-null`;
  await documents.write({ kind: 'replace', path: `conversations/${chat}`, data: { members_ids: [omar, sara] } });
  await signInAs(omar);
});

const storedMessages = async () =>
  (await documents.query({ collection: `conversations/${chat}/messages` })).map(({ id, data }) => [
    id,
    data.messageContent,
  ]);

test.each([
  ['if only the response was lost', true],
  ['if the message never arrived', false],
])('a retry stores the message once, %s', async (_when, hasArrived) => {
  const write = appDocuments.write.bind(appDocuments);
  vi.spyOn(appDocuments, 'write').mockImplementationOnce(async (...writes) => {
    if (hasArrived) await write(...writes);
    throw new ServiceError('offline', 'The answer is lost.');
  });
  const sending = outbox.send(textMessage(' Hello\n there '), chat);
  const [unsent] = outbox.messagesOf(chat);
  const id = unsent?.message.id;
  expect([unsent?.state, typeof id]).toEqual(['sending', 'string']);
  await sending;
  expect(unsent?.state).toBe('failed');

  await unsent?.send();
  expect([unsent?.state, await storedMessages()]).toEqual(['stored', [[id, 'Hello there']]]);
});

test('attachments are uploaded before the message is stored, and signing out empties the outbox', async () => {
  const progressValues: (number | undefined)[] = [];
  const message = textMessage('');
  await outbox.send(message, chat, {
    async uploadAttachments(progress) {
      await Promise.resolve();
      progress(0.5);
      progressValues.push(outbox.messagesOf(chat)[0]?.uploadProgress);
      return { messageContent: '/services/files/o/1' };
    },
  });
  expect([progressValues, await storedMessages()]).toEqual([[0.5], [[message.id, '/services/files/o/1']]]);
  identity.signOut();
  expect(outbox.messagesOf(chat)).toEqual([]);
});

test('typed text survives a reload for the same user only, and a message sent before the reload is stored once', async () => {
  const watch = vi.spyOn(visibility, 'watch');
  const outboxBeforeReload = new Outbox();
  const hideTab = () => watch.mock.calls[0]?.[0](false);
  outboxBeforeReload.setText(chat, 'Half a mess');
  loseNextResponse();
  await outboxBeforeReload.send(textMessage('Whole'), chat);
  hideTab();
  const outboxAfterReload = new Outbox();
  expect(outboxAfterReload.textOf(chat)).toBe('Half a mess');
  const [unsent] = outboxAfterReload.messagesOf(chat);
  expect(unsent?.state).toBe('failed');
  await unsent?.send();
  expect([unsent?.state, await storedMessages()]).toEqual(['stored', [[unsent?.message.id, 'Whole']]]);

  const drafts = tabPreferences.get('typed_messages');
  await signInAs(uniqueId());
  // Simulates that the user signed in while the page was closed.
  tabPreferences.set('typed_messages', drafts);
  const outboxOfOtherUser = new Outbox();
  expect([outboxOfOtherUser.textOf(chat), outboxOfOtherUser.messagesOf(chat)]).toEqual(['', []]);
});

test('a voice clip that could not be sent stays in its chat and is uploaded only once', async () => {
  const upload = vi.spyOn(MessagesRepo.instance, 'uploadFileToChat');
  vi.spyOn(appDocuments, 'write').mockRejectedValueOnce(new ServiceError('offline', 'Away.'));
  const clip = new RecordedClip(new File(['sound'], 'clip.wav', { type: 'audio/wav' }), 1500);
  outbox.setClip(chat, clip);
  // Close the chat while the clip is being sent.
  const closedRecorder = new VoiceRecorder(chat);
  const sending = closedRecorder.sendAudio(true);
  closedRecorder.dispose();
  await sending;
  const reopenedRecorder = new VoiceRecorder(chat);
  expect([reopenedRecorder.clip, clip.isSending, await storedMessages()]).toEqual([clip, false, []]);

  await reopenedRecorder.sendAudio(true);
  expect([reopenedRecorder.clip, (await storedMessages()).length, upload.mock.calls.length]).toEqual([undefined, 1, 1]);
});

test('closing a chat keeps a clip that is being finished and discards one that is still being recorded', async () => {
  vi.spyOn(microphone, 'needsPrompt').mockResolvedValue(false);
  const finish = async () => new File(['sound'], 'clip.wav', { type: 'audio/wav' });
  const fakeMicrophone = { record: async () => {}, finish, close: vi.fn() } as Partial<Microphone> as Microphone;
  vi.spyOn(microphone, 'open').mockResolvedValue(fakeMicrophone);
  const discardingRecorder = new VoiceRecorder(chat);
  await discardingRecorder.recordAudio();
  discardingRecorder.dispose();
  await discardingRecorder.stopRecordingAudio();
  expect(fakeMicrophone.close).toHaveBeenCalledOnce();
  expect(discardingRecorder.clip).toBeUndefined();

  const finishingRecorder = new VoiceRecorder(chat);
  await finishingRecorder.recordAudio();
  const stopping = finishingRecorder.stopRecordingAudio();
  finishingRecorder.dispose();
  await stopping;
  expect(new VoiceRecorder(chat).clip).toBeInstanceOf(RecordedClip);
});

test.each([
  ['www.example.com/villa?id=7', 'https://www.example.com/villa?id=7'],
  ['www.example.com is our page', 'www.example.com is our page'],
])('"%s" is sent as "%s"', (typed, sent) => {
  expect(textMessage(typed).messageContent).toBe(sent);
});
