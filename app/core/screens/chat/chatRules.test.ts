import { expect, test } from 'vitest';
import { Block } from '../../models/Block.ts';
import { type Circumstances, chatRules } from './chatRules.ts';

const ownBlock = new Block({ blockerId: 'me' });
const peerBlock = new Block({ blockerId: 'them' });

test.each<[string, Partial<Circumstances>, ReturnType<typeof chatRules>]>([
  ['an open chat', {}, { mayReply: true, showsPresence: true, blocking: 'block_sender' }],
  ['before the block is known', { block: undefined }, { mayReply: true, showsPresence: false, blocking: undefined }],
  ['I block them', { block: ownBlock }, { mayReply: false, showsPresence: false, blocking: 'unblock' }],
  ['they block me', { block: peerBlock }, { mayReply: false, showsPresence: false, blocking: 'block_sender' }],
  ['a closed chat', { isEnd: true }, { mayReply: false, showsPresence: false, blocking: undefined }],
  [
    'a closed one that I block',
    { isEnd: true, block: ownBlock },
    { mayReply: false, showsPresence: false, blocking: undefined },
  ],
  ['an order under way', { orderStatus: 'started' }, { mayReply: true, showsPresence: true, blocking: 'block_sender' }],
  ['a finished order', { orderStatus: 'finished' }, { mayReply: true, showsPresence: false, blocking: undefined }],
  [
    'a finished order, opened from it',
    { orderStatus: 'finished', isFromOrder: true },
    { mayReply: false, showsPresence: false, blocking: undefined },
  ],
  ['a completed order', { orderStatus: 'completed' }, { mayReply: true, showsPresence: false, blocking: undefined }],
  ['the support', { isWithSupport: true }, { mayReply: true, showsPresence: true, blocking: undefined }],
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
