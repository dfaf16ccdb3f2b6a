import { Timestamp } from '#wire/values.ts';
import { text, timestamp } from './fields.ts';
import { record } from './record.ts';

/** Stops all messages between two users. Created when one of them blocks the other. */
export class Block extends record({
  blockId: text('block_id'),
  blockerId: text('blocker_id'),
  user1Uid: text('user1_uid'),
  user2Uid: text('user2_uid'),
  blockTime: timestamp('block_time').writesAs(Timestamp.now),
  /** Uid of the other user, if both have blocked each other. */
  secondBlockerId: text('second_blocker_id').readOnly(),
}) {
  isBy(uid: string | undefined): boolean {
    return uid !== undefined && [this.blockerId, this.secondBlockerId].includes(uid);
  }
}
