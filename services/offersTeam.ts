// Simulates the team behind the platform's own offers: every message to the team gets a reply.

import { membersOf, writeTo } from './chats.ts';
import { logFailure } from './logFailure.ts';
import type { StartService, Trigger } from './Services.ts';

const offersTeam = 'vorlenoffers';

/** In milliseconds. */
const answerAfter = 3000;

const answer = {
  ar: 'شكرًا لرسالتك. وصلتنا، وسيتواصل معك أحد زملائنا قريبًا بالتفاصيل.',
  en: 'Thank you for your message. One of our colleagues will get back to you soon with the details.',
};

/** Starts after the seeds, so that seeded messages get no reply. */
export const startOffersTeam: StartService = async ({ documents, atEnd }) => {
  const answering = new Set<NodeJS.Timeout>();
  atEnd(() => answering.forEach(clearTimeout));

  const answers: Trigger = {
    name: 'offersTeam',
    path: 'conversations/{conversation}/messages/{message}',
    async run(services, { at: { conversation }, before, after }) {
      if (before || !after || after.senderId === offersTeam) return;
      const chat = `conversations/${conversation}`;
      if (!membersOf(await documents.read(chat)).some(({ uid }) => uid === offersTeam)) return;
      const text = /\p{Script=Arabic}/u.test(`${after.messageContent}`) ? answer.ar : answer.en;
      const timer = setTimeout(() => {
        answering.delete(timer);
        writeTo(services, chat, offersTeam, text).catch((error) => logFailure('An automatic reply failed:', error));
      }, answerAfter);
      answering.add(timer);
    },
  };
  documents.addTrigger(answers);
};
