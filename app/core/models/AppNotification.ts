import { Timestamp } from '#wire/values.ts';
import { defaultProfilePicture } from './defaultPictures.ts';
import { UnreadableValue } from './Field.ts';
import { custom, nestedList, text, truth } from './fields.ts';
import { NotificationAction } from './NotificationAction.ts';
import { record } from './record.ts';

/** Some senders write the time as a text, which is shown as it is. */
const time = (key: string) =>
  custom<Timestamp | string>(
    key,
    (stored) => {
      if (typeof stored !== 'string' && !(stored instanceof Timestamp)) throw new UnreadableValue(key, 'a time');
      return stored;
    },
    (value) => value,
  );

/** One notification of a person. The services write it; the app marks it as seen. */
export class AppNotification extends record({
  id: text('id').fromDocumentId().onlyRead(),
  title: text('title').or(''),
  body: text('body').or(''),
  image: text('image').or(defaultProfilePicture),
  seen: truth('seen').or(false),
  timestamp: time('timestamp').or('0'),
  actions: nestedList('actions', () => NotificationAction).or([]),
  /** The route that a tap opens. */
  action: text('action'),
}) {}
