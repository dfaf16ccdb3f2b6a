// Simulates the team that publishes the marketplace's own advertisements: every message to the team gets a reply.

import { membersOf, sendMessage } from './chats.ts';
import { logFailure } from './logFailure.ts';
import type { StartService, Trigger } from './Services.ts';

const offersTeamUid = 'vorlenoffers';

const replyDelayMs = 3000;

const replies = {
  ar: 'شكرًا لرسالتك. وصلتنا، وسيتواصل معك أحد زملائنا قريبًا بالتفاصيل.',
  en: 'Thank you for your message. A member of our team will contact you soon with the details.',
};

/** Call this only after the sample data has been stored. Otherwise, sample messages get an automatic reply. */
export const startOffersTeam: StartService = async ({ documents, onShutdown }) => {
  const pendingReplies = new Set<NodeJS.Timeout>();
  onShutdown(() => pendingReplies.forEach(clearTimeout));

  const replyTrigger: Trigger = {
    name: 'offersTeam',
    path: 'conversations/{conversation}/messages/{message}',
    async run(services, { params: { conversation }, before, after }) {
      if (before || !after || after.senderId === offersTeamUid) return;
      const chat = `conversations/${conversation}`;
      if (!membersOf(await documents.read(chat)).some(({ uid }) => uid === offersTeamUid)) return;
      const text = /\p{Script=Arabic}/u.test(`${after.messageContent}`) ? replies.ar : replies.en;
      const timer = setTimeout(() => {
        pendingReplies.delete(timer);
        sendMessage(services, chat, offersTeamUid, text).catch((error) =>
          logFailure('An automatic reply failed:', error),
        );
      }, replyDelayMs);
      pendingReplies.add(timer);
    },
  };
  documents.addTrigger(replyTrigger);
};
