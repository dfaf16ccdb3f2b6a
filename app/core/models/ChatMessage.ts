import { GeoPoint, type StoredMap, Timestamp } from '#wire/values.ts';
import { tr } from '../localization/tr.ts';
import { MessageTypes } from './enumerations.ts';
import { boolean, custom, integer, number, oneOf, text, timestamp, transient } from './fields.ts';
import { record } from './record.ts';

/** A text, the URL of a file, or a location. */
const content = (key: string) =>
  custom<string | GeoPoint>(
    key,
    (stored) => (stored instanceof GeoPoint ? stored : String(stored)),
    (value) => value,
  );

/** A chat message as stored. `visibleTo` returns what a member of the chat may see of it. */
export class ChatMessage extends record({
  id: text('id').fromDocumentId().readOnly(),
  senderId: text('senderId'),
  senderImage: text('sender_image'),
  sec: number('sec').readsAs(0),
  accept: boolean('accept'),
  messageType: oneOf('messageType', MessageTypes).writesNullText(),
  messageContent: content('messageContent'),
  target: text('target'),
  orderId: text('orderId'),
  orderTitle: text('orderTitle'),
  seen: boolean('seen').readsAs(false),
  time: timestamp('time'),
  durationInMilliSeconds: integer('duration_in_milliseconds').or(0),
  /** URL of a video's preview image. */
  thumbnail: text('thumbnail'),
  size: text('size'),
  /** Name of a file or location. */
  name: text('name'),
  // In these two keys, "user" is the sender of the message and "provider" is its receiver.
  isDeletedForSender: boolean('hide_message_by_user').readsAs(false),
  isDeletedForReceiver: boolean('hide_message_by_provider').readsAs(false),

  /** Whether the message is deleted for the member who views it. Set by `visibleTo`. */
  hideMessage: transient(() => false),
}) {
  /** Returns the message. If it is deleted for this user, a notice replaces its content. */
  visibleTo(uid: string | undefined): ChatMessage {
    const isHidden = this.senderId === uid ? this.isDeletedForSender : this.isDeletedForReceiver;
    if (!isHidden) return this;
    return this.copy({
      hideMessage: true,
      messageType: 'USER_TEXT',
      messageContent: tr('This message was deleted'),
    });
  }

  /** Sets `time` to the current time. This is the time of sending, because a message is only stored when it is sent. */
  override toMap(): StoredMap {
    return { ...super.toMap(), time: Timestamp.now() };
  }
}
