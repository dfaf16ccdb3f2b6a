// Rules for chats and blocks. What one member changes, such as hiding the chat, must not affect the other member.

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
/**
 * `members` may only contain people from `members_ids`. Otherwise, messages would seem to come from somebody who is not
 * in the chat.
 */
export const showsOnlyMembers: Test = (asked) =>
  membersOf(asked.document).every(({ uid }) => members(asked).includes(`${uid}`));
/** Only chats with the support may be marked as support chats. */
export const isSupportIfItSaysSo: Test = (asked) => asked.document?.is_kpf_support !== true || isWithSupport(asked);

const blockOf = (asked: Asked) => asked.read(`blocked_list/${members(asked).toSorted().join('-')}`);
export const haveBlock: Test = async (asked) => (await blockOf(asked)) !== undefined;
export const isBlockedByOther: Test = async (asked) =>
  blockersIn(await blockOf(asked)).some((blocker) => blocker !== asked.uid);

const hiding = ['hide_conversation_from_user', 'hide_conversation_from_provider'];
const hiddenFor = (chat: JsonMap = {}) => (Array.isArray(chat.hidden_for) ? chat.hidden_for : []);

/** Members may hide a chat from their own list and show it again, but not hide it from others. */
export const hidesForOneself: Test = ({ uid, before, after = {} }) => {
  const isOther = (one: Json) => one !== uid;
  const others = hiddenFor(before).filter(isOther);
  const now = hiddenFor(after);
  return (
    Array.isArray(after.hidden_for ?? []) &&
    ['is_active', ...hiding].every((flag) => typeof (after[flag] ?? false) === 'boolean') &&
    // Inactive chats are missing from both members' lists, so an active chat cannot be made inactive.
    (after.is_active === true || before?.is_active !== true) &&
    sameJson(now.filter(isOther), others) &&
    now.length <= others.length + 1
  );
};

/**
 * Older apps only set the flags for a hidden chat, which hide it from both members. Adds the caller to `hidden_for`,
 * and clears the flags when nobody hides the chat anymore.
 */
export const saysForWhom: Becoming = ({ uid = '', before, after }) => {
  if (!after) return undefined;
  const names = hiddenFor(after);
  const hides = hiding.some((flag) => after[flag] === true && before?.[flag] !== true);
  if (hides && !names.includes(uid)) return { ...after, hidden_for: [...names, uid] };
  const isBack = names.length === 0 && hiddenFor(before).length > 0;
  return isBack ? { ...after, ...Object.fromEntries(hiding.map((flag) => [flag, false])) } : after;
};

/**
 * Ids of the members who block the other one. Both can do so: the second one is stored under a key that only the
 * services write.
 */
const blockersIn = (block: JsonMap = {}): Json[] =>
  [block.blocker_id, block.second_blocker_id].filter((blocker) => blocker !== undefined && blocker !== null);

export const isOneOfTheTwo: Test = ({ uid, at }) => uid !== undefined && `${at.two}`.split('-').includes(uid);
export const blocksAsOneself: Test = ({ uid, after }) => after?.blocker_id === uid;
export const isBlocker: Test = ({ uid, before }) => uid !== undefined && blockersIn(before).includes(uid);

/**
 * Adds or removes only the caller's own block, even if an app deletes the document. All other values are set here: if
 * an app wrote invalid ones, the other member's app could not read the block or respond to it.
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
