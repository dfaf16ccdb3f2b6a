// The triggers that run after writes, one file each. After a crash, a trigger may run twice or receive an outdated
// change. Triggers therefore use the change only to decide what to update. For the update itself, they read the current
// documents.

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
