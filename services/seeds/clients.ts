// The clients of one user who sells a villa and lets a flat, with notes on each meeting.

import type { StoredMap } from '#wire/values.ts';
import { mohammed } from './people.ts';
import type { Seed } from './Seed.ts';

type Client = {
  id: string;
  name: string;
  phone: string;
  importance: 'low' | 'medium' | 'high';
  /** Number of the advertisement that the client has asked about. */
  about: string;
  knowsFromApp: boolean;
  brief: string;
  next: string;
  since: number;
  /** `file` is a name in `pictures/`. `remindIn` is the number of days until the reminder. */
  meetings: { daysAgo: number; note: string; file: string; remindIn?: number }[];
};

const clients: Client[] = [
  {
    id: 'hudaalsubaie',
    name: 'هدى السبيعي',
    phone: '0500000021',
    importance: 'high',
    about: 'RL00713',
    knowsFromApp: true,
    brief: 'تبحث عن فيلا قريبة من مدرسة بناتها، وتمويلها جاهز.',
    next: 'إرسال صورة الصك بعد الزيارة الثانية.',
    since: 9,
    meetings: [
      {
        daysAgo: 6,
        note: 'زارت الفيلا مع زوجها. أعجبهما المجلس، وسألا عن عمر السباكة.',
        file: 'properties/majlis-02.jpg',
      },
      {
        daysAgo: 1,
        note: 'طلبت المخطط لتعرضه على مهندس، ثم تقرر.',
        file: 'chats/floor-plan.pdf',
        remindIn: 1,
      },
    ],
  },
  {
    id: 'bandaralmalki',
    name: 'بندر المالكي',
    phone: '0500000022',
    importance: 'medium',
    about: 'RL00713',
    knowsFromApp: true,
    brief: 'يقارن بينها وبين فيلا في الملقا.',
    next: 'الاتصال به نهاية الأسبوع.',
    since: 14,
    meetings: [
      {
        daysAgo: 4,
        note: 'قدّم عرضًا أقل من المطلوب، واتفقنا على مهلة أسبوع.',
        file: 'properties/villa-05.jpg',
      },
    ],
  },
  {
    id: 'danielmoore',
    name: 'Daniel Moore',
    phone: '0500000023',
    importance: 'medium',
    about: 'RL00714',
    knowsFromApp: true,
    brief: 'Engineer, new to Riyadh. Looking for a quiet flat until his family arrives.',
    next: 'Send him the draft contract.',
    since: 5,
    meetings: [
      {
        daysAgo: 2,
        note: 'Saw the flat in the evening and liked the kitchen. His company pays the rent in advance.',
        file: 'properties/kitchen-01.jpg',
      },
    ],
  },
  {
    id: 'fatimaalshammari',
    name: 'فاطمة الشمري',
    phone: '0500000024',
    importance: 'low',
    about: 'RL00714',
    knowsFromApp: false,
    brief: 'من الجيران. تبحث عن شقة لوالدتها في الحي نفسه.',
    next: 'إبلاغها إن تأخر المستأجر الآخر.',
    since: 21,
    meetings: [
      {
        daysAgo: 20,
        note: 'عقد والدتها الحالي ينتهي بعد شهرين، فلا تستعجل.',
        file: 'properties/bedroom-02.jpg',
      },
    ],
  },
];

export const clientBook: Seed = {
  name: 'clients',
  async documents({ picture, daysAgo }) {
    const documents: Record<string, StoredMap> = {};
    for (const { id, name, phone, importance, about, knowsFromApp, brief, next, since, meetings } of clients) {
      documents[`users/${mohammed}/clients/${id}`] = {
        id,
        full_name: name,
        phone_number: phone,
        client_importance: importance,
        related_campaign_number: about,
        know_from_app: knowsFromApp,
        brief,
        next_actions: next,
        date_time: daysAgo(since),
      };
      for (const [n, { daysAgo: days, note, file, remindIn }] of meetings.entries()) {
        const meeting = `${id}${n + 1}`;
        const reminder = daysAgo(remindIn === undefined ? days : -remindIn);
        documents[`users/${mohammed}/meetings/${meeting}`] = {
          id: meeting,
          client_id: id,
          description: note,
          file_url: await picture(file),
          reminder_active: remindIn !== undefined,
          reminder_time: reminder,
          date_time: daysAgo(days),
        };
        if (remindIn !== undefined)
          documents[`reminders/${meeting}`] = { uid: mohammed, client_id: id, client_name: name, at: reminder };
      }
    }
    return documents;
  },
};
