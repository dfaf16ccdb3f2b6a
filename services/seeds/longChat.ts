// A chat between a user and an agency that has gone on for months.

import { type Chat, documentsOf } from './chats.ts';
import { mohammed } from './people.ts';
import type { Seed } from './Seed.ts';
import { SeededRandom } from './SeededRandom.ts';

const agency = 'daralwaha';
const length = 300;

/**
 * Short conversations that are repeated in random order until the chat is long enough. The user and the agency write
 * alternately, starting with the user. Names in braces are replaced by random values. Names in square brackets are
 * photos.
 */
const talks: string[][] = [
  ['السلام عليكم، هل ما زالت الفيلا متاحة؟', 'وعليكم السلام، نعم متاحة حتى الآن.', 'ممتاز، أحتاج أن أراها مع العائلة.'],
  ['Could we see it on {day}?', '{day} works. Is {hour} all right for you?', 'Yes, see you then.'],
  ['كم السعر النهائي؟', 'المالك يطلب {price} ريال، وقابل للتفاوض البسيط.', 'سأفكر وأرد عليك.'],
  ['How old is the building?', 'Seven years old, and the roof was resealed last winter.'],
  ['هل الصك إلكتروني؟', 'نعم، والمساحة مطابقة لما في الإعلان.', 'هذا يريحني كثيرًا.'],
  ['Is there parking for two cars?', 'For three, if one of them is small.'],
  ['هل يمكن تصوير المطبخ؟', 'أكيد، هذه صورة من اليوم.', '[kitchen-02.jpg]', 'شكرًا، أوسع مما توقعت.'],
  ['How far is the school?', 'Five minutes by car. My own children go there.', 'Good to know, thank you.'],
  ['أخي يريد أن يراها أيضًا يوم {day}.', 'أهلًا به، المفتاح عندي من {hour}.'],
  ['Would the owner take {price}?', 'I asked him. He wants to sleep on it.', 'No hurry.'],
  ['كم فاتورة الكهرباء في الصيف؟', 'حوالي ٩٠٠ ريال في الشهر، والتكييف جديد.'],
  ['Do you have a photo of the entrance?', '[entrance-hall-01.jpg]', 'Lovely light in there.'],
  ['البنك يطلب تقييمًا جديدًا.', 'نرسل المقيّم يوم {day} بإذن الله.', 'بارك الله فيكم.'],
  ['I am running ten minutes late.', 'Take your time, I am inside.'],
  ['هل توجد غرفة للسائق؟', 'نعم، بمدخل مستقل.', 'ممتاز.'],
  [
    'My wife is asking about the garden.',
    '[villa-01.jpg]',
    'It gets sun until the afternoon.',
    'She likes it already.',
  ],
  ['متى يمكن الإفراغ؟', 'خلال أسبوعين من موافقة البنك.', 'على بركة الله.'],
  ['Any news from the owner?', 'He agrees, as long as we sign before {day}.', "Then let's do that."],
];

const days: [ar: string, en: string][] = [
  ['الأحد', 'Sunday'],
  ['الاثنين', 'Monday'],
  ['الثلاثاء', 'Tuesday'],
  ['الأربعاء', 'Wednesday'],
  ['الخميس', 'Thursday'],
];

function createMessages(): Chat['messages'] {
  const random = new SeededRandom(length);
  const result: Chat['messages'] = [];
  while (result.length < length) {
    for (const talk of random.sample(talks, talks.length)) {
      const day = random.pick(days);
      const hour = random.integer(4, 8);
      const price = (random.integer(210, 240) * 10_000).toLocaleString('en');
      let sender = agency;
      for (const [n, line] of talk.entries()) {
        const [, photo] = /^\[(.+)\]$/.exec(line) ?? [];
        // The agency sends all photos, so it writes twice in a row if it has just announced one.
        if (!photo || sender === mohammed) sender = sender === mohammed ? agency : mohammed;
        const isArabic = /\p{Script=Arabic}/u.test(line);
        const text = line
          .replace('{day}', day[isArabic ? 0 : 1])
          .replace('{hour}', isArabic ? `الساعة ${hour} مساءً` : `${hour} pm`)
          .replace('{price}', price);
        const daysLater = n === 0 ? random.integer(1, 2) : undefined;
        result.push({
          sender,
          ...(photo ? { type: 'IMAGE', content: `properties/${photo}` } : { content: text }),
          ...(daysLater && { daysLater }),
        });
      }
    }
  }
  return result.slice(0, length);
}

export const longChat: Seed = {
  name: 'longChat',
  documents: (context) =>
    documentsOf(
      {
        members: [agency, mohammed],
        about: { campaign_id: 'listing831', campaign_number: 'RL00831' },
        daysAgo: 1.4,
        messages: createMessages(),
      },
      context,
    ),
};
