import { describe, expect, test } from 'vitest';
import { GeoPoint, type StoredMap, Timestamp } from '#wire/values.ts';
import { tr } from '../localization/tr.ts';
import { ChatMessage } from './ChatMessage.ts';
import { Conversation } from './Conversation.ts';

const stored: StoredMap = {
  senderId: 'u1',
  sender_image: 'https://files.example/sara',
  sec: 1.5,
  accept: true,
  messageType: 'USER_LOCATION',
  messageContent: new GeoPoint(24.71, 46.67),
  target: 'all',
  orderId: 'o1',
  orderTitle: 'Photography',
  seen: true,
  time: new Timestamp(1_700_000_000),
  duration_in_milliseconds: 900,
  thumbnail: 'https://files.example/preview',
  size: '2 MB',
  name: 'King Fahd Road',
  hide_message_by_user: true,
  hide_message_by_provider: false,
};

describe('ChatMessage', () => {
  test('writes all fields, with the current time as `time`', () => {
    const before = Timestamp.now().toMillis();
    const { time, ...rest } = ChatMessage.fromMap(stored, 'm1').toMap();
    expect({ ...rest, time: stored.time }).toEqual(stored);
    expect((time as Timestamp).toMillis()).toBeGreaterThanOrEqual(before);
    expect(new ChatMessage().toMap()).toMatchObject({ messageType: 'null', duration_in_milliseconds: 0, seen: null });
  });

  test('shows only a deletion notice to a member for whom it was deleted', () => {
    const message = ChatMessage.fromMap(stored, 'm1');
    expect(message.visibleTo('u2')).toBe(message);
    expect(message.visibleTo('u1')).toMatchObject({
      id: 'm1',
      hideMessage: true,
      messageType: 'USER_TEXT',
      messageContent: tr('This message was deleted'),
    });
    const deletedByReader = ChatMessage.fromMap({
      ...stored,
      hide_message_by_user: false,
      hide_message_by_provider: true,
    });
    expect(['u1', 'u2'].map((uid) => deletedByReader.visibleTo(uid).hideMessage)).toEqual([false, true]);
  });
});

describe('Conversation', () => {
  test('fills in defaults for missing fields', () => {
    expect(Conversation.fromMap({ last_message: { senderId: 'u1' } }, 'u1-u2-o1')).toMatchObject({
      uid: 'u1-u2-o1',
      lastMessage: { id: 'u1-u2-o1', seen: false },
      membersIds: [],
      members: [],
      orderId: '',
      orderNumber: undefined,
      isActive: false,
    });
  });

  test('has no changes after reading, including its last message', () => {
    const conversation = Conversation.fromMap({ last_message: stored, members: [{ uid: 'u1' }] }, 'u1-u2-o1');
    expect(conversation.changes()).toEqual({});
    expect(conversation.copy({ hideConversationFromUser: true }).changes()).toEqual({
      hide_conversation_from_user: true,
    });
  });
});
