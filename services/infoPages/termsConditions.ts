import type { InfoPage } from './InfoPage.ts';

export const termsConditions: InfoPage = {
  title: { ar: 'الشروط والأحكام', en: 'Terms and conditions' },
  lead: {
    ar: 'هذه قواعد فورلن بلغة واضحة. باستخدامك التطبيق فأنت توافق عليها.',
    en: 'These are the rules of Vorlen in plain words. By using the app you agree to them.',
  },
  parts: [
    {
      title: { ar: 'من نحن', en: 'Who we are' },
      text: {
        ar: 'فورلن سوق إلكتروني يعرض فيه الناس عقاراتهم ويطلبون خدمات عقارية من مزودين موثّقين. لسنا طرفًا في عقود البيع والإيجار التي تتم بين المستخدمين.',
        en: 'Vorlen is a marketplace where people offer property and order services from verified providers. We are no party to the sales and rents that people agree on with each other.',
      },
    },
    {
      title: { ar: 'حسابك', en: 'Your account' },
      text: {
        ar: 'الحساب شخصي ومرتبط برقم جوالك وهويتك. لا تشاركه مع أحد، وأخبرنا فورًا إن استخدمه غيرك. يعمل الحساب على جهاز واحد في الوقت نفسه.',
        en: 'An account is personal and belongs to your phone number and identity. Do not share it, and tell us at once if somebody else has used it. It works on one device at a time.',
      },
    },
    {
      title: { ar: 'الإعلانات', en: 'Ads' },
      text: {
        ar: 'انشر عقارًا تملكه أو لديك تفويض مكتوب بعرضه، بسعره الحقيقي وموقعه الصحيح وصور له هو. الإعلان المكرر أو المضلل يُحذف، وقد يُوقف الحساب.\n\nيظهر الإعلان فور نشره، وإعلانات بعض أنواع العقار تُراجع أولًا. وتنتهي مدة الإعلان إن لم تجدّده. أغلق إعلانك بعد البيع أو التأجير.',
        en: 'Advertise property that you own or may offer in writing, at its real price, in its real place and with pictures of it. Copies and misleading ads are removed, and the account may be closed.\n\nAn ad appears as soon as you publish it. For some kinds of property we look at it first. One that is not renewed expires. Close yours once the property is sold or let.',
      },
    },
    {
      title: { ar: 'الرسوم', en: 'Fees' },
      text: {
        ar: 'النشر مجاني. عند إتمام الصفقة عن طريق فورلن تستحق على المعلن عمولة قدرها 2.5% من السعر المعلن للبيع أو الإيجار. لا عمولة على الإيجار اليومي والأسبوعي.\n\nتمييز الإعلان والإعلانات المدفوعة خدمات اختيارية تظهر أسعارها قبل الدفع.',
        en: 'Publishing is free. Once a deal is done through Vorlen, the advertiser owes a commission of 2.5 % of the advertised price or rent. Rent by the day or the week is free of it.\n\nFeatured and paid ads are optional. You see what they cost before you pay.',
      },
    },
    {
      title: { ar: 'الخدمات', en: 'Services' },
      text: {
        ar: 'ينفّذ الطلب مزود الخدمة الذي تختاره، أما التصوير والتقييم فينفّذهما أول مزود يقبل الطلب ما دمت تنتظر في التطبيق، ويتولى عقود الإيجار والتمويل أحد شركائنا. ومزود الخدمة هو المسؤول عن جودة العمل ومواعيده. يمكنك إلغاء الطلب مجانًا قبل أن يستلمه مزود خدمة.',
        en: 'An order is carried out by the provider that you choose; photography and valuation go to the first who accepts while you wait in the app, rental contracts and financing to one of our partners. The provider answers for quality and time. You can cancel an order free of charge until a provider has taken it.',
      },
    },
    {
      title: { ar: 'السلوك والمحتوى', en: 'How we treat each other' },
      text: {
        ar: 'تحدّث باحترام. تُمنع الإساءة والاحتيال والرسائل الدعائية ونشر بيانات الآخرين. يمكن لأي شخص الإبلاغ عن إعلان أو حظر من يزعجه.',
        en: 'Be polite. Insults, fraud, advertising by chat and other people’s data are not allowed. Anybody can report an ad or block a person who bothers them.',
      },
    },
    {
      title: { ar: 'حدود مسؤوليتنا', en: 'What we answer for' },
      text: {
        ar: 'نتحقق من الهويات والصكوك التي تُرسل إلينا، ولا نضمن حالة العقار نفسه. زُره وافحص مستنداته قبل أن تدفع. الأسعار والتقييمات في الخريطة للاسترشاد.',
        en: 'We check the identities and title deeds that are sent to us, but not the state of a property. See it and read its papers before you pay. Prices and ratings on the map are a guide.',
      },
    },
    {
      title: { ar: 'التعديل والنزاعات', en: 'Changes and disputes' },
      text: {
        ar: 'نخبرك في التطبيق بأي تعديل مهم قبل سريانه بأسبوعين. تخضع هذه الشروط لأنظمة المملكة العربية السعودية ومحاكمها.',
        en: 'We announce important changes in the app two weeks ahead. These terms follow the laws of Saudi Arabia, and its courts decide.',
      },
    },
  ],
};
