import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { AppUser } from '#core/models/AppUser.ts';
import { Client } from '#core/models/Client.ts';
import { ClientsRepo } from '#core/repositories/ClientsRepo.ts';
import { UsersRepo } from '#core/repositories/UsersRepo.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { Timestamp } from '#wire/values.ts';
import { EditClientScreenProvider } from './EditClientScreenProvider.ts';
import { followersOf } from './followersOf.ts';
import { MyClientDetailsScreenProvider } from './MyClientDetailsScreenProvider.ts';
import { NewClientMeetingScreenProvider } from './NewClientMeetingScreenProvider.ts';

const { documents } = await servicesForTests();
let uid: string;

beforeEach(async () => {
  uid = uniqueId('broker');
  await signInAs(uid, { uid });
});
afterEach(() => vi.restoreAllMocks());

const put = (path: string, data: Record<string, string | number>) => documents.write({ kind: 'replace', path, data });

test('sends a meeting only when it is complete, and schedules no second reminder on a retry', async () => {
  const form = new NewClientMeetingScreenProvider('huda', undefined, () => {});
  const inAnHour = new Date(Date.now() + 3_600_000);
  const steps: [Partial<NewClientMeetingScreenProvider>, boolean][] = [
    [{ description: 'Wants the plan' }, false],
    [{ files: [new File(['plan'], 'plan.pdf')] }, true],
    [{ reminder: true }, false],
    [{ dateTime: new Date(Date.now() - 1000) }, false],
    [{ dateTime: inAnHour }, true],
    [{ description: ' ' }, false],
    [{ description: 'Wants the plan' }, true],
  ];
  const results = steps.map(([answers]) => {
    Object.assign(form, answers);
    return form.validate();
  });
  expect(results).toEqual(steps.map(([, canBeSent]) => canBeSent));

  const remind = vi.spyOn(ClientsRepo.instance, 'remindOfMeeting');
  vi.spyOn(ClientsRepo.instance, 'uploadClientMeetingFile').mockRejectedValueOnce(new Error('offline'));
  expect(await form.createNewClientMeeting()).toBe(false);
  const clock = vi.spyOn(Date, 'now').mockReturnValue(inAnHour.getTime() + 1000);
  expect(form.validate()).toBe(true);
  clock.mockRestore();
  expect(await form.createNewClientMeeting()).toBe(true);
  expect(remind).toHaveBeenCalledOnce();
  const [reminder, ...more] = await documents.query({
    collection: 'reminders',
    where: [{ key: 'uid', is: 'equal', value: uid }],
  });
  expect(more).toEqual([]);
  expect(reminder?.data).toMatchObject({ client_id: 'huda', client_name: '', at: Timestamp.fromDate(inAnHour) });
  expect(await ClientsRepo.instance.getUserClientMeetings(uid, 'huda')).toHaveLength(1);
});

test('gives a meeting without a reminder the time at which it was sent, not at which its form was opened', async () => {
  const form = new NewClientMeetingScreenProvider('sara', undefined, () => {});
  await put(`users/${uid}/clients/sara`, { id: 'sara' });
  const beforeSending = Date.now();
  Object.assign(form, { description: 'Called', files: [new File(['plan'], 'plan.pdf')] });
  // The user has chosen a time, but then switched the reminder off.
  Object.assign(form, { dateTime: new Date(0), reminder: false });
  expect(await form.createNewClientMeeting()).toBe(true);
  const [meeting] = await ClientsRepo.instance.getUserClientMeetings(uid, 'sara');
  expect(meeting?.reminderTime?.toMillis()).toBeGreaterThanOrEqual(beforeSending);
});

test('keeps showing a client while they are deleted, and when the deletion has failed', async () => {
  await put(`users/${uid}/clients/huda`, { id: 'huda', full_name: 'Huda' });
  const page = new MyClientDetailsScreenProvider('huda', () => {});
  page.start();
  await vi.waitUntil(() => page.currentClient);
  vi.spyOn(ClientsRepo.instance, 'deleteClient').mockResolvedValueOnce(false);
  expect([await page.deleteClient(), page.currentClient?.fullName]).toEqual([false, 'Huda']);

  expect(await page.deleteClient()).toBe(true);
  await vi.waitUntil(() => page.clientData.value === undefined);
  expect(page.currentClient?.fullName).toBe('Huda');
  page.dispose();
});

test('adds a new follower to the list without reading the others again', async () => {
  const people = ['amal', 'badr', 'dana'].map((name) => uniqueId(name));
  const [amal = '', badr = '', dana = ''] = people;
  for (const person of people) await put(`users/${person}`, { uid: person });
  const unreadable = uniqueId('emad');
  await put(`users/${unreadable}`, { uid: unreadable, full_name: 7 });
  const follow = (person: string) => put(`users/${uid}/followers/${person}`, { uid: person });
  await Promise.all([follow(amal), follow(dana), follow(uniqueId('carla')), follow(unreadable)]);

  const read = vi.spyOn(UsersRepo.instance, 'getAppUser');
  let shown: AppUser[] = [];
  const stop = followersOf(uid).subscribe((followers) => {
    shown = followers;
  });
  const names = () => shown.map((person) => person.uid);
  await vi.waitUntil(() => shown.length === 2);
  expect(names()).toEqual([amal, dana]);
  read.mockClear();
  await follow(badr);
  await vi.waitUntil(() => shown.length === 3);
  expect(names()).toEqual([amal, badr, dana]);
  expect(read.mock.calls).toEqual([[badr]]);
  stop();
});

test('accepts an incomplete phone number only if it is the stored one', () => {
  const client = new Client({ fullName: 'Huda', phoneNumber: '05512', clientImportance: 'high' });
  const form = new EditClientScreenProvider(client, () => {});
  form.brief = 'Looks for a villa';
  expect(form.isNextEnabled).toBe(true);
  form.phone = '055123';
  expect(form.isNextEnabled).toBe(false);
});
