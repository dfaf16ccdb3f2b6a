// The triggers that run after writes, one file each. The change only tells a trigger where to look. After a crash, the
// change may be outdated and the trigger may run twice, so each trigger works from the current state of the documents.

import type { StartService, Trigger } from '../Services.ts';
import { bankTransfers } from './bankTransfers.ts';
import { campaignCodes } from './campaignCodes.ts';
import { chatMembers } from './chatMembers.ts';
import { districtRatings } from './districtRatings.ts';
import { messages } from './messages.ts';
import { movements } from './movements.ts';
import { notifications } from './notifications.ts';
import { offers } from './offers.ts';
import { orders } from './orders.ts';
import { ratings } from './ratings.ts';
import { unseenMessages } from './unseenMessages.ts';

export const triggers: Trigger[] = [
  notifications,
  ...chatMembers,
  messages,
  unseenMessages,
  ...ratings,
  districtRatings,
  campaignCodes,
  orders,
  ...offers,
  ...movements,
  bankTransfers,
];

export const startTriggers: StartService = async ({ documents }) => {
  for (const trigger of triggers) documents.addTrigger(trigger);
};
