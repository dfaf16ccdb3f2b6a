// Rules for chats and for blocking other users. They prevent users from hiding a chat from the other member, or from
// removing the other member's block.

import { encode, type Json, type JsonMap } from '#wire/encoding.ts';
import { sameJson } from '#wire/sameJson.ts';
import { supportUid } from '#wire/supportUid.ts';
import { Timestamp } from '#wire/values.ts';
import { membersOf } from '../chats.ts';
import type { AccessRequest, Test, Transform } from './access.ts';
import { onOtherDocument } from './conditions.ts';

const memberIds = ({ document }: Pick<AccessRequest, 'document'>) => (document?.members_ids ?? []) as string[];
export const isMember: Test = (request) => request.uid !== undefined && memberIds(request).includes(request.uid);
export const inConversation = (test: Test) =>
  onOtherDocument(({ conversation }) => `conversations/${conversation}`, test);
export const hasIdOfMembers: Test = (request) =>
  memberIds(request).length === 2 &&
  `${request.params.conversation}`.startsWith(`${memberIds(request).toSorted().join('-')}-`);
export const isWithSupport: Test = (request) => memberIds(request).includes(supportUid);
/**
 * `members` may only contain people from `members_ids`. Otherwise, messages would seem to come from somebody who is not
 * in the chat.
 */
export const showsOnlyMembers: Test = (request) =>
  membersOf(request.document).every(({ uid }) => memberIds(request).includes(`${uid}`));
/** Only chats with the support team may be marked as support chats. */
export const hasValidSupportFlag: Test = (request) =>
  request.document?.is_kpf_support !== true || isWithSupport(request);

const readBlock = (request: AccessRequest) => request.read(`blocked_list/${memberIds(request).toSorted().join('-')}`);
export const hasBlock: Test = async (request) => (await readBlock(request)) !== undefined;
export const isBlockedByOther: Test = async (request) =>
  blockerIds(await readBlock(request)).some((blocker) => blocker !== request.uid);

const hidingFlags = ['hide_conversation_from_user', 'hide_conversation_from_provider'];
const hiddenForIds = (chat: JsonMap = {}) => (Array.isArray(chat.hidden_for) ? chat.hidden_for : []);

/** Members may hide a chat from their own list and show it again, but not hide it from others. */
export const hidesOnlyForCaller: Test = ({ uid, before, after = {} }) => {
  const isOther = (one: Json) => one !== uid;
  const others = hiddenForIds(before).filter(isOther);
  const current = hiddenForIds(after);
  return (
    Array.isArray(after.hidden_for ?? []) &&
    ['is_active', ...hidingFlags].every((flag) => typeof (after[flag] ?? false) === 'boolean') &&
    // Members cannot deactivate a chat, because this would remove it from the other member's list too.
    (after.is_active === true || before?.is_active !== true) &&
    sameJson(current.filter(isOther), others) &&
    current.length <= others.length + 1
  );
};

/**
 * Older apps hide a chat by setting one of `hidingFlags`, which would hide it from both members. This function also
 * adds the caller to `hidden_for`, so that the other member still sees the chat.
 */
export const recordWhoHides: Transform = ({ uid = '', before, after }) => {
  if (!after) return undefined;
  const ids = hiddenForIds(after);
  const hides = hidingFlags.some((flag) => after[flag] === true && before?.[flag] !== true);
  if (hides && !ids.includes(uid)) return { ...after, hidden_for: [...ids, uid] };
  // When nobody hides the chat any more, clear `hidingFlags` too, because apps read them if `hidden_for` is empty.
  const isShownAgain = ids.length === 0 && hiddenForIds(before).length > 0;
  return isShownAgain ? { ...after, ...Object.fromEntries(hidingFlags.map((flag) => [flag, false])) } : after;
};

/** Returns who has blocked the other user: one id, or two ids if both users have blocked each other. */
const blockerIds = (block: JsonMap = {}): Json[] =>
  [block.blocker_id, block.second_blocker_id].filter((blocker) => blocker !== undefined && blocker !== null);

export const isInBlockedPair: Test = ({ uid, params }) => uid !== undefined && `${params.two}`.split('-').includes(uid);
export const isOwnBlock: Test = ({ uid, after }) => after?.blocker_id === uid;
export const isBlocker: Test = ({ uid, before }) => uid !== undefined && blockerIds(before).includes(uid);

/**
 * One document stores the blocks between two users. Each user can only add or remove their own block: if one of them
 * deletes the document, the other's block is kept. All other values from the app are ignored, because invalid
 * ones could prevent the other user's app from reading the document.
 */
export const changeOwnBlockOnly: Transform = ({ uid = '', params, before, after }) => {
  const stored = blockerIds(before);
  const blockers = after ? [...new Set([...stored, uid])] : stored.filter((blocker) => blocker !== uid);
  const [first, second] = blockers;
  if (first === undefined) return undefined;
  const pair = `${params.two}`;
  return {
    block_id: pair,
    blocker_id: first,
    user1_uid: first,
    user2_uid: pair.split('-').find((one) => one !== first) ?? first,
    block_time: before?.block_time ?? encode(Timestamp.now()),
    ...(second !== undefined && { second_blocker_id: second }),
  };
};
