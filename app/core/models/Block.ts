import { Timestamp } from '#wire/values.ts';
import { text, timestamp } from './fields.ts';
import { record } from './record.ts';

/** A block between two users, set by one or both of them. */
export class Block extends record({
  blockId: text('block_id'),
  blockerId: text('blocker_id'),
  user1Uid: text('user1_uid'),
  user2Uid: text('user2_uid'),
  blockTime: timestamp('block_time').writesAs(Timestamp.now),
  /** The other user, if they have blocked the first blocker as well. */
  secondBlockerId: text('second_blocker_id').readOnly(),
}) {
  isBy(uid: string | undefined): boolean {
    return uid !== undefined && [this.blockerId, this.secondBlockerId].includes(uid);
  }
}
