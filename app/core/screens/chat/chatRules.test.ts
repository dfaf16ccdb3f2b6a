import { expect, test } from 'vitest';
import { Block } from '../../models/Block.ts';
import { type ChatRulesInput, chatRules } from './chatRules.ts';

const ownBlock = new Block({ blockerId: 'me' });
const peerBlock = new Block({ blockerId: 'them' });

test.each<[string, Partial<ChatRulesInput>, ReturnType<typeof chatRules>]>([
  ['an open chat', {}, { mayReply: true, showsPresence: true, blocking: 'block_sender' }],
  [
    'before it is known whether a member is blocked',
    { block: undefined },
    { mayReply: true, showsPresence: false, blocking: undefined },
  ],
  [
    'the user has blocked the other member',
    { block: ownBlock },
    { mayReply: false, showsPresence: false, blocking: 'unblock' },
  ],
  [
    'the other member has blocked the user',
    { block: peerBlock },
    { mayReply: false, showsPresence: false, blocking: 'block_sender' },
  ],
  ['a closed chat', { isEnd: true }, { mayReply: false, showsPresence: false, blocking: undefined }],
  [
    'a closed chat with a blocked member',
    { isEnd: true, block: ownBlock },
    { mayReply: false, showsPresence: false, blocking: undefined },
  ],
  [
    'an order in progress',
    { orderStatus: 'started' },
    { mayReply: true, showsPresence: true, blocking: 'block_sender' },
  ],
  ['a finished order', { orderStatus: 'finished' }, { mayReply: true, showsPresence: false, blocking: undefined }],
  [
    'a finished order, with the chat opened from it',
    { orderStatus: 'finished', isFromOrder: true },
    { mayReply: false, showsPresence: false, blocking: undefined },
  ],
  ['a completed order', { orderStatus: 'completed' }, { mayReply: true, showsPresence: false, blocking: undefined }],
  ['a chat with the support', { isWithSupport: true }, { mayReply: true, showsPresence: true, blocking: undefined }],
])('chat rules: %s', (_name, changes, rules) => {
  const openChat = {
    uid: 'me',
    isWithSupport: false,
    isFromOrder: false,
    isEnd: false,
    orderStatus: undefined,
    block: null,
  };
  expect(chatRules({ ...openChat, ...changes })).toEqual(rules);
});
