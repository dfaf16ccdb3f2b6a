import type { LastSeen } from '../models/lastSeen.ts';
import { timeAgo } from './dates.ts';
import { tr } from './tr.ts';

/** Says that a user is active now, or when they were last active. */
export const presenceText = (lastSeen: LastSeen) =>
  lastSeen === 'now' ? tr('active now') : `${tr('active')} ${timeAgo(lastSeen.toDate())}`;
