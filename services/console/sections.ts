// The console's menu, from top to bottom.

import type { Section } from './Section.ts';
import { accountVerifications } from './sections/accountVerifications.ts';
import { bankTransfers } from './sections/bankTransfers.ts';
import { blogPosts } from './sections/blogPosts.ts';
import { campaigns } from './sections/campaigns.ts';
import { chats } from './sections/chats.ts';
import { crashReports } from './sections/crashReports.tsx';
import { documents } from './sections/documents/documents.tsx';
import { files } from './sections/files.tsx';
import { orders } from './sections/orders.ts';
import { payments } from './sections/payments.ts';
import { people } from './sections/people.ts';
import { pushes } from './sections/pushes.tsx';
import { remoteValues } from './sections/remoteValues.tsx';
import { signInTokens } from './sections/signInTokens.tsx';
import { sms } from './sections/sms.tsx';
import { sponsoredAds } from './sections/sponsoredAds.ts';
import { switches } from './sections/switches.tsx';
import { tickets } from './sections/tickets.ts';
import { titleDeeds } from './sections/titleDeeds.ts';

export const sections: Section[] = [
  people,
  accountVerifications,
  sms,
  signInTokens,
  pushes,
  campaigns,
  titleDeeds,
  sponsoredAds,
  orders,
  payments,
  bankTransfers,
  chats,
  tickets,
  blogPosts,
  documents,
  files,
  remoteValues,
  switches,
  crashReports,
];
