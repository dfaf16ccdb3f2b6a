// What happens by itself after a write, each thing in a file of its own. It must bear to run twice.

import type { StartService, Trigger } from '../Services.ts';
import { bankTransfers } from './bankTransfers.ts';
import { campaignCodes } from './campaignCodes.ts';
import { notifications } from './notifications.ts';
import { ratings } from './ratings.ts';

const all: Trigger[] = [notifications, ...ratings, campaignCodes, bankTransfers];

export const startAfterWrites: StartService = async ({ documents }) => {
  for (const trigger of all) await documents.addTrigger(trigger);
};
