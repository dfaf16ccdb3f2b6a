import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { serviceAddress } from '#platform/address.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import type { StoredMap } from '#wire/values.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { firstValueOf } from '../data/subscribable.ts';
import { Client } from '../models/Client.ts';
import { ClientMeeting } from '../models/ClientMeeting.ts';
import { ClientsRepo } from './ClientsRepo.ts';

const repo = ClientsRepo.instance;
const { documents } = await servicesForTests();
let uid: string;

beforeEach(async () => {
  uid = uniqueId('broker');
  await signInAs(uid, { uid });
  await store('clients/huda', { id: 'huda', full_name: 'Huda', client_importance: 'low', next_actions: 'Call her' });
});
afterEach(() => vi.restoreAllMocks());

const store = (path: string, data: StoredMap) =>
  documents.write({ kind: 'replace', path: `users/${uid}/${path}`, data });
const read = (path: string) => documents.read(`users/${uid}/${path}`);
const loadHuda = async () => (await firstValueOf(repo.getCurrentClient('huda'))) as Client;

test('updating a client writes only the changed fields and keeps concurrent changes', async () => {
  const client = await loadHuda();
  await store('clients/huda', { ...(await read('clients/huda')), next_actions: 'Visit her' });
  client.clientImportance = 'high';
  expect(await repo.updateClient(uid, client)).toBe(true);
  expect(await read('clients/huda')).toMatchObject({ client_importance: 'high', next_actions: 'Visit her' });
  expect(await repo.updateClient(uniqueId(), new Client({ id: 'huda' }))).toBe(false);
});

test('a meeting is stored with the last of its picked files', async () => {
  const pickedFiles = [new File(['first'], 'a.pdf'), new File(['second'], 'b.pdf')];
  const meeting = new ClientMeeting({ clientId: 'huda', description: 'Wants a garden', pickedFiles });
  expect(await repo.createNewClientMeeting(uniqueId(), meeting)).toBe(false);
  expect(meeting).toMatchObject({ id: undefined, fileUrl: undefined });

  expect(await repo.createNewClientMeeting(uid, meeting)).toBe(true);
  const [listed] = await repo.getUserClientMeetings(uid, 'huda');
  expect(listed).toMatchObject({ id: meeting.id, description: 'Wants a garden', fileUrl: meeting.fileUrl });
  expect(await (await fetch(serviceAddress(`${meeting.fileUrl}`))).text()).toBe('second');
  expect(await repo.createNewClientMeeting(uid, new ClientMeeting({ clientId: 'huda' }))).toBe(true);
});

test('deleting a client also deletes all its meetings, and can be retried after a failure', async () => {
  const meetings = `users/${uid}/meetings`;
  const write = (client_id: string, n: number) => ({
    kind: 'replace' as const,
    path: `${meetings}/${client_id}${n}`,
    data: { id: `${client_id}${n}`, client_id },
  });
  await documents.write(...Array.from({ length: 120 }, (_, n) => write('huda', n)), write('other', 1));

  vi.spyOn(FirestoreService.instance, 'deleteData').mockRejectedValueOnce(new Error('offline'));
  expect(await repo.deleteClient(uid, await loadHuda())).toBe(false);
  expect(await repo.deleteClient(uid, await loadHuda())).toBe(true);
  expect(await loadHuda()).toBeUndefined();
  expect((await documents.query({ collection: meetings })).map(({ id }) => id)).toEqual(['other1']);
});
