// Who talks with whom. What one does in a chat, they do for themselves and not for the other.

import type { JsonMap } from '#wire/documentMessages.ts';
import { encode, type Json } from '#wire/encoding.ts';
import { sameJson } from '#wire/sameJson.ts';
import { supportUid } from '#wire/supportUid.ts';
import { Timestamp } from '#wire/values.ts';
import { membersOf } from '../chats.ts';
import type { Asked, Becoming, Test } from './access.ts';
import { by } from './who.ts';

const members = ({ document }: Pick<Asked, 'document'>) => (document?.members_ids ?? []) as string[];
export const isMember: Test = (asked) => asked.uid !== undefined && members(asked).includes(asked.uid);
export const ofConversation = (test: Test) => by(({ conversation }) => `conversations/${conversation}`, test);
export const isNamedByMembers: Test = (asked) =>
  members(asked).length === 2 && `${asked.at.conversation}`.startsWith(`${members(asked).toSorted().join('-')}-`);
export const isWithSupport: Test = (asked) => members(asked).includes(supportUid);
/** Whoever else stood in the list of members would seem to write. */
export const showsOnlyMembers: Test = (asked) =>
  membersOf(asked.document).every(({ uid }) => members(asked).includes(`${uid}`));
/** Nobody else speaks as the support. */
export const isSupportIfItSaysSo: Test = (asked) => asked.document?.is_kpf_support !== true || isWithSupport(asked);

const blockOf = (asked: Asked) => asked.read(`blocked_list/${members(asked).toSorted().join('-')}`);
export const haveBlock: Test = async (asked) => (await blockOf(asked)) !== undefined;
export const isBlockedByOther: Test = async (asked) =>
  blockersIn(await blockOf(asked)).some((blocker) => blocker !== asked.uid);

const hiding = ['hide_conversation_from_user', 'hide_conversation_from_provider'];
const hiddenFor = (chat: JsonMap = {}) => (Array.isArray(chat.hidden_for) ? chat.hidden_for : []);

/** People take a chat out of their own list and put it back. */
export const hidesForOneself: Test = ({ uid, before, after = {} }) => {
  const isOther = (one: Json) => one !== uid;
  const others = hiddenFor(before).filter(isOther);
  const now = hiddenFor(after);
  return (
    Array.isArray(after.hidden_for ?? []) &&
    ['is_active', ...hiding].every((flag) => typeof (after[flag] ?? false) === 'boolean') &&
    // Both lists show only what is active.
    (after.is_active === true || before?.is_active !== true) &&
    sameJson(now.filter(isOther), others) &&
    now.length <= others.length + 1
  );
};

/** Older apps say only that a chat is hidden, and where nobody is named it is gone for both. */
export const saysForWhom: Becoming = ({ uid = '', before, after }) => {
  if (!after) return undefined;
  const names = hiddenFor(after);
  const hides = hiding.some((flag) => after[flag] === true && before?.[flag] !== true);
  if (hides && !names.includes(uid)) return { ...after, hidden_for: [...names, uid] };
  const isBack = names.length === 0 && hiddenFor(before).length > 0;
  return isBack ? { ...after, ...Object.fromEntries(hiding.map((flag) => [flag, false])) } : after;
};

/** Both can block. Whoever does so second stands under a key of the services. */
const blockersIn = (block: JsonMap = {}): Json[] =>
  [block.blocker_id, block.second_blocker_id].filter((blocker) => blocker !== undefined && blocker !== null);

export const isOneOfTheTwo: Test = ({ uid, at }) => uid !== undefined && `${at.two}`.split('-').includes(uid);
export const blocksAsOneself: Test = ({ uid, after }) => after?.blocker_id === uid;
export const isBlocker: Test = ({ uid, before }) => uid !== undefined && blockersIn(before).includes(uid);

/**
 * Each lifts their own block alone, also where an app deletes the document. Of what an app writes only who blocks counts:
 * with anything odd in it the other's app could not read the block, nor answer it.
 */
export const keepsOthersBlock: Becoming = ({ uid = '', at, before, after }) => {
  const stored = blockersIn(before);
  const blockers = after ? [...new Set([...stored, uid])] : stored.filter((blocker) => blocker !== uid);
  const [first, second] = blockers;
  if (first === undefined) return undefined;
  const two = `${at.two}`;
  return {
    block_id: two,
    blocker_id: first,
    user1_uid: first,
    user2_uid: two.split('-').find((one) => one !== first) ?? first,
    block_time: before?.block_time ?? encode(Timestamp.now()),
    ...(second !== undefined && { second_blocker_id: second }),
  };
};
