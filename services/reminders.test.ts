import { expect, test } from 'vitest';
import { callFunction } from '#platform/functions.ts';
import { newPerson, servicesForTests, signInAs } from '#testing/services.ts';

const { documents } = await servicesForTests();

/** As a phone writes its local time. */
function written(time: Date): string {
  const local = new Date(time.getTime() - time.getTimezoneOffset() * 60_000);
  return local.toISOString().replace('T', ' ').replace('Z', '');
}

test('a reminder becomes a notification that opens the client, once its time has come', async () => {
  const uid = newPerson();
  await signInAs(uid, { uid, user_app_language: 'en' });
  const ask = (client_id: string, time: Date | string, user_id = uid) =>
    callFunction('europe-west1', 'meetingCloudTask', {
      user_id,
      client_id,
      date_time: typeof time === 'string' ? time : written(time),
      client_name: 'Huda',
    });
  const inTwoMonths = new Date(Date.now() + 60 * 24 * 3_600_000);
  expect(await ask('later', inTwoMonths)).toEqual({ result: 'success' });
  expect(await ask('soon', new Date(Date.now() + 500))).toEqual({ result: 'success' });
  const told = async () =>
    (await documents.query({ collection: `users/${uid}/user_notifications` })).map(({ data }) => data);
  const notice = { title: 'Your meeting with Huda', action: '/my_client_details_screen?client_id=soon', seen: false };
  await expect.poll(told, { timeout: 10_000 }).toMatchObject([notice]);

  await expect(ask('soon', 'tomorrow')).rejects.toMatchObject({ code: 'invalid' });
  await expect(ask('soon', inTwoMonths, newPerson())).rejects.toMatchObject({ code: 'refused' });
});
