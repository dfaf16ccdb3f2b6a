import type { Settings } from '../settings.ts';

/** The reasons that the app offers for reporting an advertisement. For the last one, it shows a text field. */
const reportReasons = [
  { ar: 'العقار غير متاح', en: 'The property is no longer available' },
  { ar: 'السعر غير صحيح', en: 'The price is wrong' },
  { ar: 'الصور لعقار آخر', en: 'The photos show a different property' },
  { ar: 'الموقع على الخريطة غير صحيح', en: 'The location on the map is wrong' },
  { ar: 'لا يحق للمعلن عرض هذا العقار', en: 'The advertiser has no right to offer this property' },
  { ar: 'سبب آخر', en: 'Another reason' },
];

/** Text for sharing an advertisement. It stands above the location and the link. */
const shareCaptions = {
  ar: {
    captions: ['عقار يستحق نظرة على فورلن', 'الصور والسعر والموقع في الرابط'],
    hashTags: ['#فورلن', '#عقارات_السعودية'],
  },
  en: {
    captions: ['A property worth seeing on Vorlen', 'Photos, price and location in the link'],
    hashTags: ['#Vorlen', '#SaudiRealEstate'],
  },
};

const contactNumber = '+966110000000';

/** Returns the default values of the remote configuration. Administrators can change them in the console. */
export function defaultValues(address: string, { linkPrefixes }: Settings): Record<string, string> {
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
    vorlen_personal_profile_en: `Vorlen is a property marketplace. It brings people looking for a home or land together with those who offer one: owners, brokers and companies.

Browse properties on the map or in lists, and find out a district's prices and how residents rate it before you decide. If you have a property yourself, place an ad with photos and details, and message interested people right in the app.

And it does not stop at the ad: order photography or a valuation from verified providers, or compare offers for design and renovation and choose the one that suits you. You will also find financing and notarized contracts here.`,
  };
}
