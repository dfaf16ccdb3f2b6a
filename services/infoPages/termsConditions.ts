import type { InfoPage } from './InfoPage.ts';

export const termsConditions: InfoPage = {
  title: { ar: 'الشروط والأحكام', en: 'Terms and conditions' },
  lead: {
    ar: 'هذه قواعد فورلن بلغة واضحة. باستخدامك التطبيق فأنت توافق عليها.',
    en: "These are Vorlen's rules in plain language. By using the app, you agree to them.",
  },
  parts: [
    {
      title: { ar: 'من نحن', en: 'Who we are' },
      text: {
        ar: 'فورلن سوق إلكتروني يعرض فيه الناس عقاراتهم ويطلبون خدمات عقارية من مزودين موثّقين. لسنا طرفًا في عقود البيع والإيجار التي تتم بين المستخدمين.',
        en: 'Vorlen is an online marketplace where people advertise their properties and order property services from verified providers. We are not a party to the sale and rental contracts that users make with each other.',
      },
    },
    {
      title: { ar: 'حسابك', en: 'Your account' },
      text: {
        ar: 'الحساب شخصي ومرتبط برقم جوالك وهويتك. لا تشاركه مع أحد، وأخبرنا فورًا إن استخدمه غيرك. يعمل الحساب على جهاز واحد في الوقت نفسه.',
        en: 'Your account is personal and linked to your phone number and identity. Do not share it with anyone, and tell us immediately if someone else has used it. It works on one device at a time.',
      },
    },
    {
      title: { ar: 'الإعلانات', en: 'Ads' },
      text: {
        ar: 'انشر عقارًا تملكه أو لديك تفويض مكتوب بعرضه، بسعره الحقيقي وموقعه الصحيح وصور له هو. الإعلان المكرر أو المضلل يُحذف، وقد يُوقف الحساب.\n\nيظهر الإعلان فور نشره، وإعلانات بعض أنواع العقار تُراجع أولًا. وتنتهي مدة الإعلان إن لم تجدّده. أغلق إعلانك بعد البيع أو التأجير.',
        en: 'Only advertise property that you own or have written authorization to offer, at its real price, in its correct location and with photos of the property itself. Duplicate and misleading ads are removed, and the account may be suspended.\n\nAn ad appears as soon as you publish it, but ads for some types of property are reviewed first. Your ad expires if you do not renew it. Close it once the property has been sold or rented.',
      },
    },
    {
      title: { ar: 'الرسوم', en: 'Fees' },
      text: {
        ar: 'النشر مجاني. عند إتمام الصفقة عن طريق فورلن تستحق على المعلن عمولة قدرها 2.5% من السعر المعلن للبيع أو الإيجار. لا عمولة على الإيجار اليومي والأسبوعي.\n\nتمييز الإعلان والإعلانات المدفوعة خدمات اختيارية تظهر أسعارها قبل الدفع.',
        en: 'Publishing is free. Once a deal is completed through Vorlen, the advertiser owes a commission of 2.5% of the advertised sale price or rent. There is no commission on daily and weekly rentals.\n\nFeatured ads and paid ads are optional services. You see their prices before you pay.',
      },
    },
    {
      title: { ar: 'الخدمات', en: 'Services' },
      text: {
        ar: 'ينفّذ الطلب مزود الخدمة الذي تختاره، أما التصوير والتقييم فينفّذهما أول مزود يقبل الطلب ما دمت تنتظر في التطبيق، ويتولى عقود الإيجار والتمويل أحد شركائنا. ومزود الخدمة هو المسؤول عن جودة العمل ومواعيده. يمكنك إلغاء الطلب مجانًا قبل أن يستلمه مزود خدمة.',
        en: 'Your order is carried out by the provider you choose. Photography and valuation go to the first provider who accepts while you wait in the app, and rental contracts and financing are handled by one of our partners. The provider is responsible for the quality and timing of the work. You can cancel an order free of charge until a provider has taken it.',
      },
    },
    {
      title: { ar: 'السلوك والمحتوى', en: 'Conduct and content' },
      text: {
        ar: 'تحدّث باحترام. تُمنع الإساءة والاحتيال والرسائل الدعائية ونشر بيانات الآخرين. يمكن لأي شخص الإبلاغ عن إعلان أو حظر من يزعجه.',
        en: "Be respectful. Abuse, fraud, promotional messages and publishing other people's data are not allowed. Anyone can report an ad or block a person who bothers them.",
      },
    },
    {
      title: { ar: 'حدود مسؤوليتنا', en: 'Limits of our liability' },
      text: {
        ar: 'نتحقق من الهويات والصكوك التي تُرسل إلينا، ولا نضمن حالة العقار نفسه. زُره وافحص مستنداته قبل أن تدفع. الأسعار والتقييمات في الخريطة للاسترشاد.',
        en: 'We check the identities and title deeds that are sent to us, but we do not guarantee the condition of the property itself. Visit it and check its documents before you pay. Prices and ratings on the map are for guidance.',
      },
    },
    {
      title: { ar: 'التعديل والنزاعات', en: 'Changes and disputes' },
      text: {
        ar: 'نخبرك في التطبيق بأي تعديل مهم قبل سريانه بأسبوعين. تخضع هذه الشروط لأنظمة المملكة العربية السعودية ومحاكمها.',
        en: 'We will tell you in the app about any important change two weeks before it takes effect. These terms are subject to the laws and courts of the Kingdom of Saudi Arabia.',
      },
    },
  ],
};
