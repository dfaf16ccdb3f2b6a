// Ratings of customers, advertisers and service providers.

import type { StoredMap } from '#wire/values.ts';
import { personOf } from './people.ts';
import type { Seed } from './Seed.ts';

/** A rating by one user. `more` overrides the default fields. */
type RatingEntry = [by: string, stars: number, comment: string, more?: StoredMap];

/** Ratings of customers by providers, the latest first. Each one is for a finished order. */
const ofCustomers: Record<string, RatingEntry[]> = {
  mohammedalqahtani: [
    ['abdullahalshehri', 5, 'البيت كان مرتبًا ومضاءً قبل وصولي، فانتهينا من التصوير في ساعة.'],
    ['yousefalzahrani', 5, 'أرسل الصك والمخطط كاملين من أول مرة.'],
    ['khalidalghamdi', 4, 'تعامل راقٍ. تأخر فتح الباب ربع ساعة فقط.'],
    ['reemalasiri', 5, 'يعرف ما يريد ويقرر بسرعة، والدفعات في موعدها.'],
    ['rawafidalsharq', 5, 'Clear about his budget from the first call. A pleasure to work with.'],
    ['abdullahalshehri', 4, 'غيّر الموعد مرة، لكنه أخبرني قبلها بيوم.', { requestAdId: null }],
    ['yousefalzahrani', 5, 'حضر الرفع المساحي بنفسه وأجاب عن كل سؤال.'],
    ['khalidalghamdi', 5, 'جهّز عقود الإيجار السابقة، وهذا اختصر التقييم كثيرًا.'],
    ['reemalasiri', 4, 'أضاف غرفة بعد اعتماد المخطط، ودفع فرق السعر دون نقاش.'],
    ['abdullahalshehri', 5, 'زبون محترم، أتمنى العمل معه مجددًا.'],
    ['rawafidalsharq', 3, 'ألغى زيارتين في اليوم نفسه، ثم التزم بالثالثة.', { isHidden: true }],
    ['yousefalzahrani', 5, 'Paid on the day he got the drawings.'],
    ['khalidalghamdi', 5, 'الموقع واضح والمفتاح عند الحارس كما اتفقنا.', { reviwerName: null }],
    ['reemalasiri', 5, 'ذوقه جميل ويترك مساحة للمصمم.'],
    ['abdullahalshehri', 5, 'طلب صورًا من السطح وجهّز السلّم بنفسه.'],
    ['yousefalzahrani', 4, 'كان ينقص مستند واحد ووصلني في اليوم التالي.'],
    ['rawafidalsharq', 5, 'قرأ العقد كاملًا قبل التوقيع، وهذا يريح الجميع.'],
    ['khalidalghamdi', 4, 'ناقش السعر طويلًا، لكن باحترام.'],
    ['reemalasiri', 5, 'ردّه على الرسائل سريع، فلم يتوقف العمل يومًا.'],
    ['abdullahalshehri', 5, 'Everything was as described. I would be happy to work for him again.'],
    ['yousefalzahrani', 5, 'حدود الأرض معلّمة مسبقًا، فكان الرفع سهلًا.'],
    ['khalidalghamdi', 5, 'دقيق في مواعيده.'],
    ['rawafidalsharq', 4, 'يعرف أحياء الرياض جيدًا ويسأل أسئلة في مكانها.'],
    ['reemalasiri', 4, 'بداية بطيئة، ثم سار كل شيء كما خططنا.'],
    ['abdullahalshehri', 5, 'أول طلب بيننا، وكان بداية طيبة.'],
  ],
  nouraaldossary: [
    ['abdullahalshehri', 5, 'تنظّم الزيارات بدقة، خمس فلل في يوم واحد.'],
    ['khalidalghamdi', 4, 'ملفاتها كاملة دائمًا.'],
  ],
  hindalmutairi: [['yousefalzahrani', 5, 'متعاونة، والمخطط كان جاهزًا عندها.']],
};

/** Ratings of advertisers by users. */
const ofAdvertisers: Record<string, RatingEntry[]> = {
  nouraaldossary: [
    ['mohammedalqahtani', 5, 'صادقة في الوصف. قالت لنا عن عيوب الفيلا قبل مزاياها.'],
    ['salmanalanazi', 5, 'ردّت بعد دقائق، وحجزت الزيارة في المساء نفسه.'],
    ['hindalmutairi', 4, 'ممتازة، لكن هاتفها مشغول كثيرًا.'],
    ['reemalasiri', 5, 'Knows every street in the north of Riyadh.'],
  ],
  daralwaha: [
    ['mohammedalqahtani', 4, 'مكتب مرتّب وعقود واضحة.'],
    ['nouraaldossary', 5, 'تعاونت معهم في أكثر من صفقة، والعمولة في وقتها.'],
    ['khalidalghamdi', 3, 'الشقة أصغر قليلًا مما في الإعلان.'],
  ],
  salmanalanazi: [
    ['nouraaldossary', 4, 'السعر نهائي كما كتب، والأرض كما في الصور.'],
    ['mohammedalqahtani', 5, 'أرسل الموقع والصك قبل أن أطلب.'],
  ],
  vorlenoffers: [
    ['hindalmutairi', 5, 'عروض حقيقية، والسعر هو السعر.'],
    ['mohammedalqahtani', 4, 'Good selection, but I would like to see more in the west of the city.'],
  ],
};

/** Ratings of service providers by customers. */
const ofProviders: Record<string, RatingEntry[]> = {
  abdullahalshehri: [
    ['nouraaldossary', 5, 'بيعت الفيلا بعد أسبوع من نشر صوره.'],
    ['mohammedalqahtani', 5, 'الإضاءة رائعة، والتسليم قبل الموعد.'],
    ['daralwaha', 4, 'Great aerial shots. Two rooms had to be photographed again, at no extra cost.'],
  ],
  khalidalghamdi: [
    ['daralwaha', 5, 'تقرير مفصّل قبله البنك من أول مرة.'],
    ['mohammedalqahtani', 4, 'شرح لي كيف وصل إلى الرقم، وهذا أهم من الرقم.'],
  ],
  rawafidalsharq: [
    ['salmanalanazi', 4, 'عرضوا عليّ ستة بيوت، والرابع كان المطلوب.'],
    ['hindalmutairi', 5, 'رافقونا حتى الإفراغ كما وعدوا.'],
  ],
  yousefalzahrani: [
    ['nouraaldossary', 5, 'فرز العمارة في ثلاثة أسابيع دون أن أراجع أحدًا.'],
    ['mohammedalqahtani', 5, 'دقيق ويعرف الأنظمة.'],
    ['hindalmutairi', 3, 'العمل متقن، لكنه تأخر أسبوعًا.'],
  ],
  reemalasiri: [
    ['mohammedalqahtani', 5, 'صار المجلس أجمل مما تخيلنا، وبالميزانية نفسها.'],
    ['salmanalanazi', 4, 'She turned a dark flat into a bright one.'],
  ],
};

export const ratings: Seed = {
  name: 'ratings',
  async documents({ daysAgo }) {
    const documents: Record<string, StoredMap> = {};
    let order = 600;
    const add = (collection: string, all: Record<string, RatingEntry[]>, isAboutOrder: boolean) => {
      for (const [rated, told] of Object.entries(all))
        for (const [n, [by, stars, comment, more]] of told.entries())
          documents[`users/${rated}/${collection}/${isAboutOrder ? 'order' : 'advertiser'}${n + 1}`] = {
            id: null,
            reviewer_id: by,
            reviewee_id: rated,
            rating: stars,
            comment,
            date_time: daysAgo(4.3 + n * 12.7),
            doc_ref: null,
            reviwerName: personOf(by).name,
            requestAdId: isAboutOrder ? `RO00${order--}` : '',
            isHidden: false,
            ...more,
          };
    };
    add('ratings_as_provider', ofCustomers, true);
    add('ratings_as_user', ofAdvertisers, false);
    add('ratings_as_user', ofProviders, true);
    return documents;
  },
};
