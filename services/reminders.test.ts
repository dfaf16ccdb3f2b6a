import { expect, test, vi } from 'vitest';
import { callFunction } from '#platform/functions.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { writeRiyadhTime } from '#wire/riyadhTime.ts';
import { Timestamp } from '#wire/values.ts';

const { documents } = await servicesForTests();

test('a due reminder becomes a notification that opens the client, provided that its meeting is stored', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
  const uid = uniqueId();
  await signInAs(uid, { uid, user_app_language: 'en' });
  const ask = (client_id: string, time: Date | string, user_id = uid) =>
    callFunction('europe-west1', 'meetingCloudTask', {
      user_id,
      client_id,
      date_time: typeof time === 'string' ? time : writeRiyadhTime(time),
      client_name: 'Huda',
    });
  const inTwoMonths = new Date(Date.now() + 60 * 24 * 3_600_000);
  expect(await ask('later', inTwoMonths)).toEqual({ result: 'success' });
  const soon = new Date(Date.now() + 500);
  const update = (client_id: string, time: Date, reminder_active = true) =>
    documents.add(`users/${uid}/meetings`, { client_id, reminder_active, reminder_time: Timestamp.fromDate(time) });
  // The path of this notification is too long to be stored, so this reminder fails. Its id sorts before all others.
  const unspeakable = 'a'.repeat(440);
  await ask(unspeakable, soon);
  await update(unspeakable, soon);
  await ask('deleted', soon);
  for (const client_id of ['changed', 'without']) await ask(client_id, soon);
  await update('changed', inTwoMonths);
  await update('without', soon, false);
  await ask('late', soon);
  expect(await ask('soon', soon)).toEqual({ result: 'success' });
  await update('soon', soon);
  // The app repeats the request if it got no answer.
  expect(await ask('soon', soon)).toEqual({ result: 'success' });
  const told = async () =>
    (await documents.query({ collection: `users/${uid}/user_notifications` })).map(({ data }) => data);
  const notice = { title: 'Your meeting with Huda', action: '/my_client_details_screen?client_id=soon', seen: false };
  await expect.poll(told, { timeout: 10_000 }).toMatchObject([notice]);
  // This meeting is stored after its reminder is due, because its file took longer to upload.
  await update('late', soon);
  await expect.poll(told, { timeout: 10_000 }).toHaveLength(2);

  await expect(ask('soon', 'tomorrow')).rejects.toMatchObject({ code: 'invalid' });
  await expect(ask('soon', inTwoMonths, uniqueId())).rejects.toMatchObject({ code: 'refused' });
  logged.mockRestore();
});
