import { ServiceError } from '#wire/documents.ts';
import { readRiyadhTime } from '#wire/riyadhTime.ts';
import { Timestamp } from '#wire/values.ts';
import { scheduleReminder } from '../reminders.ts';
import { callable } from './Callable.ts';

/**
 * Schedules a notification that reminds the caller of a meeting with a client. `date_time` is in Riyadh time, such as
 * "2025-03-09 17:05:00.000".
 */
export const meetingCloudTask = callable({
  name: 'meetingCloudTask',
  region: 'europe-west1',
  requiresSignIn: true,
  parameters: { user_id: 'id', client_id: 'id', date_time: 'text', client_name: 'text' },
  async run(services, { uid, args: { user_id, client_id, date_time, client_name } }) {
    if (user_id !== uid) throw new ServiceError('refused', 'You can only set reminders for yourself.');
    const at = readRiyadhTime(date_time);
    if (Number.isNaN(at.getTime())) throw new ServiceError('invalid', '"date_time" must be a time.');
    await scheduleReminder(services, { uid, client_id, client_name: client_name.trim(), at: Timestamp.fromDate(at) });
    return { result: 'success' };
  },
});
