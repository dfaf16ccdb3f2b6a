import { Timestamp } from '#wire/values.ts';
import { defaultProfilePicture } from './defaultPictures.ts';
import { UnreadableValue } from './Field.ts';
import { boolean, custom, nestedList, text } from './fields.ts';
import { NotificationAction } from './NotificationAction.ts';
import { record } from './record.ts';

/** A timestamp, or a string that is displayed unchanged. */
const time = (key: string) =>
  custom<Timestamp | string>(
    key,
    (stored) => {
      if (typeof stored !== 'string' && !(stored instanceof Timestamp)) throw new UnreadableValue(key, 'a time');
      return stored;
    },
    (value) => value,
  );

/** A notification for a user. The services create notifications; the app only marks them as seen. */
export class AppNotification extends record({
  id: text('id').fromDocumentId().readOnly(),
  title: text('title').or(''),
  body: text('body').or(''),
  image: text('image').or(defaultProfilePicture),
  seen: boolean('seen').or(false),
  timestamp: time('timestamp').or('0'),
  actions: nestedList('actions', () => NotificationAction).or([]),
  /** Route to open when the notification is tapped. */
  action: text('action'),
}) {}
