import { boolean, text, timestamp, transient } from './fields.ts';
import type { PickedFile } from './PickedFile.ts';
import { record } from './record.ts';

export class ClientMeeting extends record({
  id: text('id'),
  clientId: text('client_id'),
  description: text('description'),
  fileUrl: text('file_url'),
  reminderActive: boolean('reminder_active'),
  /** When the user is reminded. For a meeting without a reminder, this is the time at which it was added. */
  reminderTime: timestamp('reminder_time'),
  /** When the user added the meeting to the app. */
  dateTime: timestamp('date_time'),
  pickedFiles: transient<PickedFile[]>(() => []),
}) {}
