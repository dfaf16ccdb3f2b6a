// What happens by itself after a write, each thing in a file of its own. The change only says where to look: after a crash
// it can be an old one, and all that is done follows from what stands now. So it also bears to run twice.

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

export const afterWrites: Trigger[] = [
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

export const startAfterWrites: StartService = async ({ documents }) => {
  for (const trigger of afterWrites) documents.addTrigger(trigger);
};
