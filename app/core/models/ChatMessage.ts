import { GeoPoint, type StoredMap, Timestamp } from '#wire/values.ts';
import { tr } from '../localization/tr.ts';
import { MessageTypes } from './enumerations.ts';
import { custom, integer, number, oneOf, text, timestamp, truth, unstored } from './fields.ts';
import { record } from './record.ts';

/** A text, the address of a file, or a place. */
const content = (key: string) =>
  custom<string | GeoPoint>(
    key,
    (stored) => (stored instanceof GeoPoint ? stored : String(stored)),
    (value) => value,
  );

/** One message of a conversation, as it is stored. What a member gets to see of it is told by `seenBy`. */
export class ChatMessage extends record({
  id: text('id').fromDocumentId().onlyRead(),
  senderId: text('senderId'),
  senderImage: text('sender_image'),
  sec: number('sec').readsAs(0),
  accept: truth('accept'),
  messageType: oneOf('messageType', MessageTypes).writesNullText(),
  messageContent: content('messageContent'),
  target: text('target'),
  orderId: text('orderId'),
  orderTitle: text('orderTitle'),
  seen: truth('seen').readsAs(false),
  time: timestamp('time'),
  durationInMilliSeconds: integer('duration_in_milliseconds').or(0),
  /** The preview picture of a video. */
  thumbnail: text('thumbnail'),
  size: text('size'),
  /** Of a file or a place. */
  name: text('name'),
  /** Deleted for its sender, and for the other member. */
  hideMessageByUser: truth('hide_message_by_user').readsAs(false),
  hideMessageByProvider: truth('hide_message_by_provider').readsAs(false),

  /** Deleted for whoever looks at it. */
  hideMessage: unstored(() => false),
}) {
  /** The message as a member sees it: one that is deleted for them says only that. */
  seenBy(uid: string | undefined): ChatMessage {
    const isHidden = this.senderId === uid ? this.hideMessageByUser : this.hideMessageByProvider;
    if (!isHidden) return this;
    return this.copy({
      hideMessage: true,
      messageType: 'USER_TEXT',
      messageContent: tr('This message was deleted'),
    });
  }

  /** Written means sent: the time is that of the write. */
  override toMap(): StoredMap {
    return { ...super.toMap(), time: Timestamp.now() };
  }
}
