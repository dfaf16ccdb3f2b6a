import type { Paper } from './Paper.ts';

export const privacyPolicy: Paper = {
  title: { ar: 'سياسة الخصوصية', en: 'Privacy policy' },
  lead: {
    ar: 'نجمع ما يحتاجه التطبيق ليعمل، ولا نبيع بياناتك لأحد.',
    en: 'We collect what the app needs to work, and sell your data to nobody.',
  },
  parts: [
    {
      title: { ar: 'ما الذي نحتفظ به', en: 'What we keep' },
      text: {
        ar: 'اسمك ورقم جوالك ورقم هويتك من النفاذ الوطني، وصورتك إن أضفتها. وإعلاناتك وطلباتك ورسائلك ومدفوعاتك، لأنها ما جئت إلى التطبيق من أجله.',
        en: 'Your name, phone number, the identity number from the national sign-on, and a picture if you add one. Also your ads, orders, messages and payments: they are what you came for.',
      },
    },
    {
      title: { ar: 'من يرى ماذا', en: 'Who sees what' },
      text: {
        ar: 'يرى الجميع اسمك وصورتك وتقييماتك وإعلاناتك ورقم التواصل فيها. لا يرى أحد رقم هويتك ولا صورة صكك، سوى فريق التحقق. والمحادثة لا يراها إلا طرفاها.',
        en: 'Everybody sees your name, picture, ratings and ads with their contact number. Your identity number and the picture of your title deed are seen by the people who verify them alone. A conversation is seen by the two who have it.',
      },
    },
    {
      title: { ar: 'موقعك', en: 'Your position' },
      text: {
        ar: 'نسأل عن موقعك لنعرض ما حولك. لا نسجّل تنقلاتك، والتطبيق يعمل دون إذن الموقع.',
        en: 'We ask for your position to show what is around you. We keep no record of where you go, and the app works without it.',
      },
    },
    {
      title: { ar: 'المدفوعات', en: 'Payments' },
      text: {
        ar: 'أرقام البطاقات لدى مزود الدفع، ولا تصل إلينا. نحتفظ بآخر أربعة أرقام لتعرف بطاقتك.',
        en: 'Card numbers stay with the payment provider and never reach us. We keep the last four digits, so that you know your card.',
      },
    },
    {
      title: { ar: 'كم نحتفظ بها', en: 'How long' },
      text: {
        ar: 'ما دام حسابك قائمًا. بعد حذفه نحذف بياناتك خلال ثلاثين يومًا، إلا ما يلزمنا النظام بحفظه مثل الفواتير.',
        en: 'As long as you have an account. Thirty days after you delete it your data are gone, except for what the law makes us keep, such as invoices.',
      },
    },
    {
      title: { ar: 'حقوقك', en: 'Your rights' },
      text: {
        ar: 'لك أن تطلع على بياناتك وتصححها وتحذفها. افتح تذكرة من «تواصل معنا» وسنرد خلال يومي عمل.',
        en: 'You may see, correct and delete your data. Open a ticket under “Contact us”, and you will hear from us within two working days.',
      },
    },
  ],
};
