// Reminders that users set for meetings with their clients. They are stored as documents, so they survive a restart.

import { Timestamp } from '#wire/values.ts';
import { logFailure } from './logFailure.ts';
import { notify } from './notify.ts';
import type { Services, StartService } from './Services.ts';

/**
 * A reminder contains no id of its meeting, because the app schedules the reminder before it stores the meeting. The
 * client and the time identify the meeting.
 */
type Reminder = { uid: string; client_id: string; client_name: string; at: Timestamp };

const collection = 'reminders';

/** Maximum length of a client's name in a reminder. The rest is cut off. */
const maxNameLength = 200;

/**
 * How long a due reminder waits for its meeting to be stored. The app first uploads the file that is attached to the
 * meeting, which can take long.
 */
const maxDelayMs = 5 * 60_000;

/** Stores a reminder. Idempotent, since the app repeats the request if the answer is lost. */
export async function scheduleReminder({ documents }: Services, reminder: Reminder): Promise<void> {
  const { uid, client_id, client_name, at } = reminder;
  const path = `${collection}/${[uid, client_id, at.toMillis()].join('-')}`;
  const data = { ...reminder, client_name: [...client_name].slice(0, maxNameLength).join('') };
  await documents.write({ kind: 'replace', path, data });
}

export const startReminders: StartService = async (services) => {
  let sending: Promise<void> | undefined;
  const timer = setInterval(() => {
    sending ??= sendDueReminders(services)
      .catch(logReminderFailure)
      .finally(() => {
        sending = undefined;
      });
  }, 1000);
  services.onShutdown(() => {
    clearInterval(timer);
    return sending;
  });
};

async function sendDueReminders(services: Services): Promise<void> {
  const { documents } = services;
  const due = await documents.query({ collection, where: [{ key: 'at', is: 'at-most', value: Timestamp.now() }] });
  for (const { id, path, data } of due) {
    const reminder = data as Reminder;
    // A reminder that fails must not hold up the others.
    const isSent = await sendReminder(services, id, reminder).catch(logReminderFailure);
    if (isSent || reminder.at.toMillis() <= Date.now() - maxDelayMs) await documents.write({ kind: 'delete', path });
  }
}

/** Reminds the user of a meeting. If the meeting does not exist, does nothing and returns false. */
async function sendReminder(services: Services, id: string, reminder: Reminder): Promise<boolean> {
  if (!(await hasMeeting(services, reminder))) return false;
  const { uid, client_id, client_name } = reminder;
  await notify(services, uid, {
    title: { ar: `موعدك مع ${client_name || 'عميلك'}`, en: `Your meeting with ${client_name || 'your client'}` },
    body: { ar: 'راجع آخر ما اتفقتما عليه.', en: 'Take a look at what you last agreed on.' },
    action: `/my_client_details_screen?client_id=${encodeURIComponent(client_id)}`,
    id,
  });
  return true;
}

/**
 * Whether a meeting with this reminder exists. There is none if the meeting was never saved, if it was saved with
 * another reminder time, or if the client was deleted.
 */
async function hasMeeting({ documents }: Services, { uid, client_id, at }: Reminder): Promise<boolean> {
  const meetings = await documents.count({
    collection: `users/${uid}/meetings`,
    where: [
      { key: 'client_id', is: 'equal', value: client_id },
      { key: 'reminder_active', is: 'equal', value: true },
      { key: 'reminder_time', is: 'equal', value: at },
    ],
  });
  return meetings > 0;
}

const logReminderFailure = (error: unknown) => logFailure('Sending reminders failed:', error);
