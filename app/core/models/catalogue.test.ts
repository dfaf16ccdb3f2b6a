/*
 * Checks how the models for listings, districts, services, payments and similar records translate
 * between stored maps and typed objects. The first half is a table that pairs a model class with a
 * filled-in stored document, and expectRoundTrip runs once per pair. The second half feeds empty,
 * partial or wrongly typed input and pins down what comes out: a fallback on reading, a different
 * fallback on writing, or an error that names the stored key. The constants time and place serve
 * both halves, first as stored values and later as the expected result of reading looser forms of
 * them.
 */
import { describe, expect, test } from 'vitest';
import { expectRoundTrip, type RoundTripCase } from '#testing/expectRoundTrip.ts';
import { GeoPoint, type StoredMap, Timestamp } from '#wire/values.ts';
import { AccountVerification } from './AccountVerification.ts';
import { BankAccount } from './BankAccount.ts';
import { BankTransfer } from './BankTransfer.ts';
import { BlogCategory } from './BlogCategory.ts';
import { BlogNews } from './BlogNews.ts';
import { BuildingSide } from './BuildingSide.ts';
import { CampaignReport } from './CampaignReport.ts';
import { Client } from './Client.ts';
import { ClientMeeting } from './ClientMeeting.ts';
import { Coupon } from './Coupon.ts';
import { District } from './District.ts';
import { DistrictAveragePrice } from './DistrictAveragePrice.ts';
import { DistrictRating } from './DistrictRating.ts';
import { defaultBlogPicture } from './defaultPictures.ts';
import { FinancialMovement } from './FinancialMovement.ts';
import { ListingCategory } from './ListingCategory.ts';
import { OfficesCompanies } from './OfficesCompanies.ts';
import { Owners } from './Owners.ts';
import { PaymentMethod } from './PaymentMethod.ts';
import { Pdf } from './Pdf.ts';
import { Region } from './Region.ts';
import { Service } from './Service.ts';
import { SponsoredAds } from './SponsoredAds.ts';

/**
 * Text in two languages as one nested map, the shape that the category, page and attribute
 * documents use. Region, Service and others keep the languages under separate keys such as name_ar
 * and name_en, so their entries do without this helper.
 */
const name = (ar: string, en: string) => ({ ar, en });
/**
 * Seconds, then nanoseconds. The 5,000 nanoseconds are 0.005 ms, so a conversion through whole
 * milliseconds would drop them and the comparison would fail.
 */
const time = new Timestamp(1_700_000_000, 5_000);
/**
 * Latitude first, then longitude. The SponsoredAds test below depends on this order when it
 * compares a point that was read from named parts.
 */
const place = new GeoPoint(24.71, 46.67);

/**
 * Sits in a page of the ListingCategory document, so that round trip also covers nested records,
 * lists of localized names and a list of files. The keys are the stored ones, including spellings
 * such as attribue_type and parametar_key, and must stay the same letter for letter.
 */
const attributeDocument: StoredMap = {
  attribue_type: 'Counter',
  title: name('الغرف', 'Rooms'),
  title_in_details: name('عدد الغرف', 'Number of rooms'),
  hint: name('اختر', 'Choose'),
  initial_value: name('٠', '0'),
  related_selected_value: 'Villa',
  is_required: true,
  parametar_key: 'rooms',
  arrange_of_item_in_add: 3,
  arrange_of_item_in_details: 4,
  is_required_in_details: true,
  is_hidden: false,
  is_one_value: true,
  values: [name('٢', '2')],
  items: [name('١', '1'), name('٢', '2')],
  textfield_type: 'number',
  textfield_line_count: 1,
  textfield_data_length: 9,
  textfield_type_value: 'plain',
  related_id: 'kind',
  is_child: true,
  counter_hint: name('غرفة', 'room'),
  from_counter: 1,
  max_counter: 9,
  can_upload_video: true,
  is_hidden_in_details: false,
  attribue_type_in_details: 'Text',
  can_edit_attribute: false,
  files_url: [{ url: 'https://files.example/a', url_type: 'VIDEO' }],
};

/**
 * Values have the type that is stored, which differs by model: category_price is the text '150',
 * while the price of an ad is the number 450.5. A value that differs from the fallback makes a
 * lost field visible. SponsoredAds, for instance, has is_approved true and sponsored_ads_type
 * 'OnMap', where the fallbacks are false and 'Vip'. Keys under alsoRead are kept out of document,
 * because document is what must come back unchanged.
 */
const cases: RoundTripCase[] = [
  {
    kind: ListingCategory,
    document: {
      name: name('فلل للبيع', 'Villas for sale'),
      id: 'c1',
      priority: 7,
      code: 'cat_1',
      category_type: 'sale',
      category_price_type: 'fixed',
      category_price: '150',
      is_hidden: false,
      is_deleted: false,
      pages: [{ name: name('التفاصيل', 'Details'), page_number: 1, attributes: [attributeDocument] }],
      is_field: false,
      rent_type: 'yearly',
      rent_daily_values: [time],
      commission: [{ key: 'sales', type: 'percentage', value: '2.5' }],
    },
  },
  {
    kind: SponsoredAds,
    document: {
      id: 's1',
      user_id: 'u1',
      image_url: 'https://files.example/s1',
      days_count: 3,
      location_name: 'King Fahd Road',
      location_point: place,
      company_activity: 'Furniture',
      phone_number: '+966500000001',
      notes: 'Call first',
      ad_text: 'Sofas',
      date_time: time,
      start_showing_date: time,
      is_active: true,
      is_approved: true,
      price: 450.5,
      is_paid: true,
      campaign_number: 'RS0012',
      sponsored_ads_type: 'OnMap',
    },
  },
  {
    kind: District,
    document: {
      district_ar: 'العليا',
      district_en: 'Al Olaya',
      region_ar: 'منطقة الرياض',
      region_en: 'Riyadh Region',
      country_ar: 'السعودية',
      country_en: 'Saudi Arabia',
      rating: 3.5,
      average_prices: [{ id: '2023_1', average_meter_price: 5200 }],
      properties_avg_rating: { electricity_water: 4, internet: 3, streets: 2.5, medical: 4, educational: 5 },
    },
  },
  {
    kind: DistrictRating,
    document: {
      id: 'r1',
      reviewer_user_id: 'u1',
      auto_avg_rating: 3,
      electricity_water_rating: 4,
      internet_rating: 5,
      street_rating: 3,
      medical_rating: 2,
      educational_rating: 1,
      rating_content: 'Quiet',
      date_time: time,
    },
  },
  { kind: DistrictAveragePrice, document: { id: '2023_2', average_meter_price: 5300 } },
  {
    kind: Region,
    document: {
      id: 'r1',
      region_id: 1,
      name_ar: 'منطقة الرياض',
      name_en: 'Riyadh Region',
      center: place,
      fake_center: new GeoPoint(24, 46),
      boundaries: [place, new GeoPoint(25, 47)],
    },
  },
  { kind: BuildingSide, document: { id: 'b1', code: 'north', name: 'شمال', name_en: 'North', priority: 8 } },
  {
    kind: Pdf,
    document: { key: 'privacy_policy', url: 'https://pages.example/ar', url_en: 'https://pages.example/en' },
  },
  {
    kind: Owners,
    document: {
      id: 'o1',
      fees_hint_ar: 'شاملة الضريبة',
      fees_hint_en: 'Tax included',
      phone_number: '920000000',
      points_ar: ['إعلان واحد'],
      points_en: ['One advertisement'],
      price: '100',
    },
  },
  {
    kind: OfficesCompanies,
    document: { id: 'o2', phone_number: '920000000', points_ar: ['عشرة'], points_en: ['Ten'], price: '900' },
  },
  { kind: Coupon, document: { coupon_type: 'percentage', coupon_amount: 12.5, status: 'success' } },
  {
    kind: CampaignReport,
    document: {
      reporter_id: 'u1',
      id: 'r1',
      reason_ar: 'سعر خاطئ',
      reason_en: 'Wrong price',
      date_time: time,
      another_reason: 'Sold long ago',
    },
  },
  {
    kind: Service,
    document: {
      code: '1000',
      name_ar: 'تصوير',
      name_en: 'Photography',
      description_ar: 'تصوير العقار',
      description_en: 'Pictures of the property',
      order_type: 'service',
      is_local: true,
      priority: 5,
      image: 'https://files.example/camera',
      price_from: 100,
      price_to: 300.5,
      is_cash: false,
      parent_id: 'media',
      deleted: true,
      isHidden: true,
      name_en_in_provider: 'Photographer',
      name_ar_in_provider: 'مصور',
      price_type: 'percentage',
      price_type_value: 2.5,
    },
  },
  {
    kind: Client,
    document: {
      id: 'c1',
      full_name: 'Sara',
      phone_number: '+966500000002',
      client_importance: 'high',
      related_campaign_number: 'RL0012',
      know_from_app: true,
      brief: 'Wants a garden',
      next_actions: 'Show the villa',
      date_time: time,
    },
  },
  {
    kind: ClientMeeting,
    document: {
      id: 'm1',
      client_id: 'c1',
      description: 'At the villa',
      file_url: 'https://files.example/plan',
      reminder_active: true,
      reminder_time: time,
      date_time: time,
    },
  },
  {
    kind: BlogNews,
    document: {
      id: 'n1',
      is_qesh: true,
      is_confirmed: true,
      user_id: 'u1',
      user_full_name: 'Sara',
      user_phone: '+966500000002',
      image_url: 'https://files.example/news',
      title: 'First home',
      content: 'What to ask before signing',
      blog_category_id: 'buying',
      date_time: time,
    },
  },
  { kind: BlogCategory, document: { id: 'b1', code: 'buying', name_ar: 'الشراء', name_en: 'Buying' } },
  {
    kind: FinancialMovement,
    document: {
      item_number: 'RL0012',
      date_time: time,
      item_price: 500_000,
      is_paid: false,
      item_reference: 'campaigns/c1',
      payment_case: 'CampaignCommission',
      id: 'f1',
      commission: 12_500.5,
      net_fees: 487_499.5,
      user_type: 'user',
    },
    alsoRead: { is_pending: true },
  },
  {
    kind: BankTransfer,
    document: {
      id: 't1',
      phone_num: '+966500000002',
      full_name: 'Sara',
      transfer_reason: 'Commission',
      payment_typ1: 'rent',
      payment_typ2: 'special',
      voucher_image: 'https://files.example/receipt',
      payment_case: 'SpecialCampaign',
      orderRef: 'campaigns/c1',
      amount: 90,
      originalAmount: 100,
      coupon: 'TEN',
      referenceNum: 123_456,
      currency: 'SAR',
      date_time: time,
    },
  },
  {
    kind: BankAccount,
    document: { id: 'b1', account_num: '101', iban_num: 'SA00', tax_num: '300', logo: 'https://files.example/bank' },
  },
  {
    kind: AccountVerification,
    document: {
      id: 'v1',
      uid: 'u1',
      customerName: 'Sara',
      customerPhone: '+966500000002',
      user_type: 'user',
      identification_number: '1010101010',
      identificationImage: 'https://files.example/identity',
      certificate_image: 'https://files.example/certificate',
      date_time: time,
      price: 50,
    },
  },
  {
    kind: PaymentMethod,
    document: { expiry_month: 7, expiry_year: 2030, owner_name: 'SARA' },
    alsoRead: {
      gateway: 'checkout',
      id: 'src_1',
      bin: '424242',
      last4: '1111',
      scheme: 'Visa',
      mobile: '+966500000002',
    },
  },
];

// The kind is the class itself, so $kind.name puts the class name in the test title. To cover
// another model, add an entry to the table.
test.each(cases)('a stored $kind.name is read and written back without changes', expectRoundTrip);

// The documents above are filled in, so the fallbacks are checked here. toMatchObject compares
// just the listed keys, which keeps an expectation to the fields under test.
describe('missing and invalid values', () => {
  test('SponsoredAds', () => {
    // An empty ad shows the write side. The fallback '' of notes applies to reading alone, so an
    // unset value is written as null, while writesNullText turns an unset type into the text
    // 'null'.
    expect(new SponsoredAds().toMap()).toMatchObject({
      is_active: true,
      is_approved: false,
      is_paid: false,
      notes: null,
      sponsored_ads_type: 'null',
    });
    // The point and the time come as plain maps with underscored keys, and the latitude is even
    // text. The type 'onmap' differs from the known 'OnMap' in case, which is enough to make it
    // unknown.
    const hit = SponsoredAds.fromMap({
      location_point: { _latitude: '24.71', _longitude: 46.67 },
      start_showing_date: { _seconds: 1_700_000_000, _nanoseconds: 5_000 },
      sponsored_ads_type: 'onmap',
    });
    expect(hit).toMatchObject({ locationPoint: place, startShowingDate: time, sponsoredAdsType: 'Vip', notes: '' });
    // The input had no is_active, so it was read as false. That false is now a real value and is
    // written as such; the write fallback true is for an ad that was created without the field.
    expect(hit.toMap().is_active).toBe(false);
  });

  test('District, DistrictRating and Region', () => {
    // What an unrated district looks like when written: zeros for the average and for the five
    // topics. On reading, a missing topic stays undefined instead.
    const unrated = {
      rating: 0,
      properties_avg_rating: { electricity_water: 0, internet: 0, streets: 0, medical: 0, educational: 0 },
    };
    expect(new District({ districtEn: 'Al Olaya' }).toMap()).toMatchObject({ ...unrated, average_prices: null });
    // The zero is filled in by toMap, not by the constructor, so code that holds a new District
    // must still expect undefined here.
    expect(new District().rating).toBeUndefined();
    // The rating 'good' is no number and becomes 0, while the text '3.5' is parsed to 3.5. The
    // second argument supplies the id.
    const district = District.fromMap({ rating: 'good', properties_avg_rating: { streets: '3.5' } }, 'd1');
    expect(district).toMatchObject({
      id: 'd1',
      rating: 0,
      averagePrices: [],
      propertiesAvgRating: { streets: 3.5, medical: undefined },
    });
    // The id given to fromMap stays on the object and is not copied into the written map.
    expect(district.toMap()).not.toHaveProperty('id');
    expect(DistrictRating.fromMap({ internet_rating: '3.5' })).toMatchObject({
      internetRating: 3.5,
      streetRating: 0,
      ratingContent: '',
    });
    // Region is stricter than SponsoredAds: the underscored map that a search point accepts is
    // refused for center. The quoted key in the message shows which field failed.
    expect(() => Region.fromMap({ center: { _latitude: 24, _longitude: 46 } })).toThrow('"center"');
  });

  test('Service, Pdf, Client, ClientMeeting and BlogNews', () => {
    // The flag arrives under the key hidden here, while the round trip above uses isHidden. Both
    // end up in the isHidden property.
    const service = Service.fromMap({ name_en: 'Funding', order_type: 'Funding', hidden: true }, 's1');
    expect(service).toMatchObject({ id: 's1', priority: 0, isCash: true, deleted: false, isHidden: true });
    // When both keys are present, hidden wins, even though its value is false.
    expect(Service.fromMap({ hidden: false, isHidden: true }).isHidden).toBe(false);
    // Writing uses the key isHidden whichever one was read. The unknown order type becomes null,
    // and the missing provider name is taken from name_en, hence 'Funding'.
    expect(service.toMap()).toMatchObject({
      order_type: null,
      isHidden: true,
      name_en_in_provider: 'Funding',
      price_type: '',
      price_type_value: '',
    });
    // Without an English address, urlEn falls back to url.
    expect(Pdf.fromMap({ url: 'https://pages.example/ar' }).urlEn).toBe('https://pages.example/ar');
    // Matching is case-sensitive: the round trip keeps 'high', but 'High' is dropped and written
    // as null.
    expect(Client.fromMap({ client_importance: 'High' }).toMap()).toMatchObject({
      client_importance: null,
      know_from_app: null,
    });
    // A meeting needs a real Timestamp; the underscored form is accepted for the dates of
    // SponsoredAds but not here.
    expect(() => ClientMeeting.fromMap({ date_time: { _seconds: 1, _nanoseconds: 0 } })).toThrow('"date_time"');
    // The two flags differ when missing: is_qesh is written as false, is_confirmed as null. The
    // picture is compared with the imported constant because an environment variable can change it
    // at build time.
    expect(BlogNews.fromMap({}).toMap()).toMatchObject({
      is_qesh: false,
      is_confirmed: null,
      image_url: defaultBlogPicture,
    });
  });
});
