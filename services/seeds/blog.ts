// Blog posts by users and by the platform. One of them is pending.

import type { StoredMap } from '#wire/values.ts';
import { personOf, phoneOf } from './people.ts';
import type { Seed } from './Seed.ts';

const categories = {
  buying: { ar: 'البيع والشراء', en: 'Buying and selling' },
  renting: { ar: 'الإيجار', en: 'Renting' },
  living: { ar: 'التصميم والسكن', en: 'Design and living' },
  market: { ar: 'السوق والتمويل', en: 'Market and financing' },
};

type Post = {
  id: string;
  category: keyof typeof categories;
  by: string;
  /** Name of a file in `pictures/blog/`, without its extension. Without a picture, the app shows its own. */
  picture?: string;
  title: string;
  content: string;
};

/** The blog posts, starting with the latest. The first one is still waiting for approval. */
const posts: Post[] = [
  {
    id: 'movingwithchildren',
    category: 'living',
    by: 'hindalmutairi',
    title: 'انتقلنا إلى بيت جديد، وهذا ما تعلمناه',
    content: `انتقلنا الشهر الماضي مع ثلاثة أطفال، وأتعبتنا أشياء صغيرة لم نفكر فيها.

اكتبوا على كل كرتون اسم الغرفة التي سيذهب إليها، لا محتواه فقط. وجهّزوا غرفة الأطفال أولًا: إذا ناموا جيدًا في الليلة الأولى صار كل شيء أسهل.`,
  },
  {
    id: 'firsthome',
    category: 'buying',
    by: 'vorlenoffers',
    picture: 'first-home',
    title: 'بيتك الأول: سبع خطوات قبل أن توقّع',
    content: `شراء البيت الأول قرار كبير، وأغلب الأخطاء فيه تقع قبل التوقيع بأيام.

ابدأ بميزانيتك لا بأحلامك: احسب القسط الذي يبقى بعده ثلثا راتبك. ثم اختر ثلاثة أحياء وزرها صباحًا ومساءً، فالحي يتغير وقت المدارس.

اطلب الصك وطابق رقمه واسم المالك. افحص العزل والسباكة مع مهندس، فأجرته أقل من إصلاح حمّام واحد. واكتب كل ما اتفقتم عليه في العقد، حتى المكيفات.

وأخيرًا، نم ليلة قبل أن توقّع. البيت الذي يناسبك اليوم سيناسبك غدًا.`,
  },
  {
    id: 'villaorflat',
    category: 'buying',
    by: 'nouraaldossary',
    picture: 'villa-or-flat',
    title: 'فيلا بعيدة أم شقة قريبة؟',
    content: `يسألني كل أسبوع زوجان السؤال نفسه. المبلغ واحد: فيلا على أطراف المدينة، أو شقة في وسطها.

احسبوا الطريق. أربعون دقيقة ذهابًا ومثلها إيابًا تساوي أربعة عشر يومًا كاملة في السنة. واحسبوا الصيانة: الفيلا سطح وخزان وحوش، والشقة رسوم شهرية ثابتة.

من يعمل من بيته ويحب الهدوء يكسب في الفيلا. ومن يخرج كل يوم يكسب في الشقة. وليس في الاختيار خطأ ما دام لكم لا للناس.`,
  },
  {
    id: 'readadeed',
    category: 'buying',
    by: 'salmanalanazi',
    picture: 'buying-land',
    title: 'كيف تقرأ صك الأرض قبل أن تشتريها',
    content: `بعت أراضي كثيرة، وأحب المشتري الذي يسأل.

انظر إلى الأبعاد لا إلى المساحة فقط: أرض 20 × 30 أنفع من أرض 12 × 50. طابق رقم المخطط ورقم القطعة مع الموقع نفسه، وقف عند علاماتها الأربع.

اسأل عن الارتدادات وعدد الأدوار المسموح بها. واسأل الجيران عن السيل، فهم يعرفون ما لا يكتبه الصك.`,
  },
  {
    id: 'neighbourhood',
    category: 'market',
    by: 'vorlenoffers',
    picture: 'neighbourhood',
    title: 'كيف تختار الحي من الخريطة',
    content: `قبل أن تفتح أول إعلان، حرّك الخريطة إلى الحي الذي تفكر فيه واضغط على اسمه أعلى الشاشة.

ستجد تقييم سكانه للكهرباء والإنترنت والشوارع والمدارس والمستشفيات، وسعر المتر في كل نصف سنة. الحي الذي يرتفع سعره ببطء وثبات أهدأ من حي قفز فجأة.

وإن كنت تسكن فيه، فقيّمه. رأيك هو ما يبحث عنه غيرك.`,
  },
  {
    id: 'smallgarden',
    category: 'living',
    by: 'reemalasiri',
    picture: 'garden-and-pool',
    title: 'حديقة صغيرة تتحمل الصيف',
    content: `لا تحتاج الحديقة إلى مساحة كبيرة، بل إلى ظل.

ابدأ بشجرة واحدة في الجهة الغربية: ليمون أو زيتون أو سدر. ازرع تحتها ما يحب الظل، واترك الحصى بدل العشب، فهو لا يشرب.

الري بالتنقيط فجرًا يكفي. وضع كرسيين قبل أن تضع النافورة، فالحديقة التي لا نجلس فيها صورة فقط.`,
  },
  {
    id: 'inspection',
    category: 'buying',
    by: 'yousefalzahrani',
    picture: 'inspection',
    title: 'عشر دقائق تكشف عيوب البيت',
    content: `أفحص البيوت منذ تسع سنوات، وهذه أول عشر دقائق من كل زيارة.

افتح كل الصنابير معًا وراقب الضغط. انظر إلى السقف تحت دورات المياه بحثًا عن بقع. أغلق الأبواب: الباب الذي يحتك يقول إن الأرض هبطت.

مرر يدك على الجدار الخارجي من الداخل وقت الظهر، فالجدار الساخن بلا عزل. واصعد إلى السطح دائمًا، فهناك تختبئ الحقيقة.`,
  },
  {
    id: 'mudhouses',
    category: 'living',
    by: 'reemalasiri',
    picture: 'old-houses',
    title: 'ما الذي نتعلمه من بيوت الطين',
    content: `كان جدي ينام في الصيف بلا مكيف، ولم يكن ذلك صبرًا بل بناءً.

الجدران السميكة تؤخر الحر حتى الليل. والفناء يجمع الهواء البارد ويوزعه على الغرف. والنوافذ صغيرة نحو الشمس وكبيرة نحو الفناء.

لا أحد يطلب منك بيتًا من طين اليوم، لكن فناءً صغيرًا وجدارًا معزولًا يخفضان فاتورتك إلى النصف.`,
  },
  {
    id: 'installments',
    category: 'market',
    by: 'vorlenoffers',
    picture: 'home-finance',
    title: 'كم بيتًا يستطيع راتبك؟',
    content: `القاعدة بسيطة: قسط البيت مع بقية التزاماتك لا يزيد على 45% من راتبك الصافي.

راتب قدره 14 ألف ريال بلا التزامات يعني قسطًا حتى 6300 ريال. جرّب أرقامك في حاسبة التمويل داخل التطبيق، وغيّر الدفعة الأولى لترى أثرها.

واترك جانبًا ما يكفي ستة أشهر. البيت الذي يأخذ كل شيء لا يترك لك ما تعيش به فيه.`,
  },
  {
    id: 'rentcontract',
    category: 'renting',
    by: 'daralwaha',
    picture: 'renting',
    title: 'خمسة بنود لا توقّع عقد الإيجار بدونها',
    content: `نوقّع في مكتبنا عقود إيجار كل يوم، وأكثر الخلافات تأتي من سطر لم يُكتب.

من يصلح المكيف؟ ومتى يعود التأمين؟ وهل يزيد الإيجار عند التجديد، وبكم؟ ومن يدفع الماء؟ وكم يومًا قبل الخروج يجب الإشعار؟

اكتبوا الجواب بجانب كل سؤال، وصوّروا الشقة قبل الاستلام، ووثّقوا العقد. عندها يبقى المؤجر والمستأجر صديقين.`,
  },
  {
    id: 'majlis',
    category: 'living',
    by: 'reemalasiri',
    picture: 'majlis',
    title: 'مجلس دافئ بميزانية معقولة',
    content: `المجلس أول ما يراه ضيفك، وليس عليه أن يكون أغلى غرفة في البيت.

اختر لونًا واحدًا قويًا للسدو أو الوسائد، واترك الجدران هادئة. وزّع الضوء على ثلاثة مصابيح منخفضة بدل ثريا واحدة. واجعل الطاولة قريبة من كل يد.

وابدأ بالجلسة نفسها: إسفنج جيد يعيش عشر سنوات، والقماش يمكن تغييره كل عيد.`,
  },
  {
    id: 'photographs',
    category: 'buying',
    by: 'abdullahalshehri',
    title: 'صور إعلانك: خمس نصائح من مصوّر',
    content: `الصورة الأولى تقرر إن كان أحد سيفتح إعلانك.

صوّر بعد العصر والستائر مفتوحة. أخرج من الصورة كل ما لا يباع مع البيت. قف في زاوية الغرفة واجعل الجوال على ارتفاع صدرك ومستويًا.

ابدأ بالواجهة، ثم الصالة، ثم المطبخ. وثماني صور واضحة خير من ثلاثين متشابهة.`,
  },
  {
    id: 'newtoriyadh',
    category: 'renting',
    by: 'rawafidalsharq',
    title: 'New to the Kingdom? How renting works',
    content: `Most flats are rented by the year and paid for in two or four instalments. Ask for the price of each option, since paying in one go is often cheaper.

The contract is registered online, and you need your residence permit for it. The owner usually pays for water, and you pay for electricity.

Visit in the evening, when the neighbours are home and you can hear how thick the walls are. And ask about parking before you ask about the view.`,
  },
];

export const blog: Seed = {
  name: 'blog',
  async documents({ picture, daysAgo }) {
    const documents: Record<string, StoredMap> = {};
    for (const [code, { ar, en }] of Object.entries(categories))
      documents[`blog_categories/${code}`] = { id: code, code, name_ar: ar, name_en: en, deleted: false };
    for (const [n, { id, category, by, picture: cover, title, content }] of posts.entries()) {
      const author = personOf(by);
      documents[`blog_news/${id}`] = {
        id,
        blog_category_id: category,
        user_id: by,
        user_full_name: author.name,
        user_phone: phoneOf(author),
        title,
        content,
        image_url: cover ? await picture(`blog/${cover}.jpg`) : null,
        is_qesh: by === 'vorlenoffers',
        is_confirmed: n > 0,
        deleted: false,
        date_time: daysAgo(0.3 + n * 5.7),
      };
    }
    return documents;
  },
};
