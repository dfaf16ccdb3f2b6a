import type { Settings } from '../settings.ts';

/** Why users report an advertisement. After choosing the last reason they write their own. */
const reportReasons = [
  { ar: 'العقار غير متاح', en: 'The property is no longer available' },
  { ar: 'السعر غير صحيح', en: 'The price is wrong' },
  { ar: 'الصور لعقار آخر', en: 'The pictures show another property' },
  { ar: 'الموقع على الخريطة غير صحيح', en: 'The place on the map is wrong' },
  { ar: 'لا يحق للمعلن عرض هذا العقار', en: 'The advertiser has no right to offer it' },
  { ar: 'سبب آخر', en: 'Another reason' },
];

/** Text for sharing an advertisement. It stands above the location and the link. */
const shareCaptions = {
  ar: {
    captions: ['عقار يستحق نظرة على فورلن', 'الصور والسعر والموقع في الرابط'],
    hashTags: ['#فورلن', '#عقارات_السعودية'],
  },
  en: {
    captions: ['A property worth a look on Vorlen', 'Pictures, price and place are behind the link'],
    hashTags: ['#Vorlen', '#SaudiRealEstate'],
  },
};

const contactNumber = '+966110000000';

/** The default values, which apps get unless the console has changed them. */
export function remoteValues(address: string, { linkPrefixes }: Settings): Record<string, string> {
  return {
    user_android_app_version: '1.0.0',
    user_ios_app_version: '1.0.0',
    user_android_update_month: '1',
    user_ios_update_month: '1',
    user_play_store_url: `${address}/`,
    user_app_store_url: `${address}/`,
    user_link_prefix: linkPrefixes.user ?? `${address}/l`,
    provider_link_prefix: linkPrefixes.provider ?? `${address}/p`,
    dashboard_url: address,
    baseServerURl: '/services/functions/',
    contact_number: contactNumber,
    contact_email: 'sales@vorlen.example',
    sales_email: 'sales@vorlen.example',
    vat_number: '300000000000003',
    social_media_handle: 'vorlenapp',
    facebook_url: 'https://www.facebook.com/vorlenapp',
    twitter_url: 'https://x.com/vorlenapp',
    instagram_url: 'https://www.instagram.com/vorlenapp',
    youtube_url: 'https://www.youtube.com/@vorlenapp',
    snapchat_url: 'https://www.snapchat.com/add/vorlenapp',
    max_num_user_order: '10',
    minimum_price_campaign: '5',
    pagination_hits_per_page: '50',
    financial_movement_pagenation_limit: '10',
    appleHide: 'false',
    unified_number_is_active_sale: 'false',
    unified_number_is_active_rent: 'false',
    unified_number: contactNumber,
    store_locator_url: 'https://www.stc.com.sa/wps/wcm/connect/arabic/helpAndSupport/storelocator',
    social_share_caption_ar: JSON.stringify(shareCaptions.ar),
    social_share_caption_en: JSON.stringify(shareCaptions.en),
    report_campaign_reason: JSON.stringify({
      report_ar: reportReasons.map(({ ar }) => ar),
      report_en: reportReasons.map(({ en }) => en),
    }),
    vorlen_personal_profile_ar: `فورلن سوق عقاري يجمع الباحث عن سكن أو أرض بمن يعرضها، من الملاك والوسطاء والشركات.

تتصفّح العقارات على الخريطة أو في قوائم، وتعرف أسعار الأحياء وتقييم سكانها قبل أن تقرر. وإن كان لديك عقار فأضف إعلانك بصوره وتفاصيله، وراسل المهتمين به من التطبيق نفسه.

ولا يتوقف الأمر عند الإعلان: اطلب التصوير والتقييم من مزودين موثّقين، وقارن عروض التصميم والترميم واختر ما يناسبك. وتجد هنا التمويل وتوثيق العقود أيضًا.`,
    vorlen_personal_profile_en: `Vorlen is a property marketplace. It brings people who look for a home or a piece of land together with the owners, brokers and companies who offer one.

Look around on the map or in lists, and learn what a district costs and how its people rate it before you decide. If you have a property yourself, advertise it with pictures and details, and write in the app with those who are interested.

It does not end with the advertisement: order photography or a valuation from verified providers. For design and renovation, compare offers and choose the one that suits you. Funding and notarized contracts are here, too.`,
  };
}
