import type { LastSeen } from '../models/lastSeen.ts';
import { timeAgo } from './dates.ts';
import { tr } from './tr.ts';

/** Whether somebody has the app open, or since when not. */
export const presenceText = (lastSeen: LastSeen) =>
  lastSeen === 'now' ? tr('active now') : `${tr('active')} ${timeAgo(lastSeen.toDate())}`;
