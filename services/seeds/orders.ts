// Service orders of every type and status, with the offers of providers.

import { type OrderStatus, statusFields } from '#wire/orderSteps.ts';
import { GeoPoint, type StoredMap, type Timestamp } from '#wire/values.ts';
import { withoutNumberPrefix } from '#wire/withoutNumberPrefix.ts';
import { newMovement } from '../payments/fees.ts';
import { personOf, phoneOf } from './people.ts';
import { ratings } from './ratings.ts';
import type { Seed, SeedContext } from './Seed.ts';
import { catalogue } from './serviceCatalogue.ts';

const places = {
  yasmin: { city: 'الرياض', name: 'حي الياسمين، الرياض', point: new GeoPoint(24.82782, 46.64898) },
  malqa: { city: 'الرياض', name: 'حي الملقا، الرياض', point: new GeoPoint(24.79896, 46.59764) },
  hittin: { city: 'الرياض', name: 'حي حطين، الرياض', point: new GeoPoint(24.76198, 46.60067) },
  muruj: { city: 'الرياض', name: 'حي المروج، الرياض', point: new GeoPoint(24.75715, 46.66198) },
  rawdah: { city: 'جدة', name: 'حي الروضة، جدة', point: new GeoPoint(21.56403, 39.15658) },
  shati: { city: 'جدة', name: 'حي الشاطئ، جدة', point: new GeoPoint(21.60028, 39.11364) },
  rayyan: { city: 'بريدة', name: 'حي الريان، بريدة', point: new GeoPoint(26.39668, 43.90846) },
  tabuk: { city: 'تبوك', name: 'حي المروج، تبوك', point: new GeoPoint(28.425, 36.544) },
  abha: { city: 'أبها', name: 'حي الموظفين، أبها', point: new GeoPoint(18.2265, 42.499) },
};

type Order = {
  number: number;
  customerUid: string;
  /** Id of the service in the catalogue. */
  service: string;
  status: OrderStatus;
  place: keyof typeof places;
  description: string;
  /** Whether the provider is paid in cash. By default, this depends on the service. */
  isCash?: boolean;
  isPaid?: boolean;
  /** The uid of the provider who does the work. */
  provider?: string;
  /** Prices in riyals, by the uid of the provider. */
  offers?: Record<string, number>;
  pictures?: string[];
  /** Answers in the form of the service, and fields that were added later. */
  more?: StoredMap;
};

const latestOrders: (Order & { daysAgo: number })[] = [
  {
    number: 609,
    customerUid: 'mohammedalqahtani',
    service: 'renovation',
    status: 'draft',
    daysAgo: 0.2,
    place: 'yasmin',
    description: 'دهان الشقة كاملة وتغيير أرضية الصالة قبل أن ننتقل إليها آخر الشهر.',
    offers: { reemalasiri: 4200, yousefalzahrani: 3900, rawafidalsharq: 4600 },
    more: {
      area: 140,
      flatConstruction: 'ثلاث غرف وصالة ومطبخ، الدور الثاني، عمر المبنى سبع سنوات',
    },
  },
  {
    number: 608,
    customerUid: 'hindalmutairi',
    service: 'valuation',
    status: 'draft',
    daysAgo: 0.4,
    place: 'rayyan',
    description: 'أحتاج تقرير تقييم لشقتي لتقديمه إلى البنك.',
    more: {
      area: 118,
      realtyType: 'سكني',
      typeOfBuilding: 'عمارة',
      applicantRelationship: 'المالكة',
    },
  },
  {
    number: 607,
    customerUid: 'salmanalanazi',
    service: 'fundingrequest',
    status: 'draft',
    daysAgo: 0.9,
    place: 'tabuk',
    description: 'ندرس بياناتك ونرفع طلبك إلى جهة التمويل، ونتابعه حتى الموافقة.',
    more: {
      funding_service: 'bank_albilad',
      funding_type: 'villa',
      work_type: 'civil',
      nationality_type: 'saudi',
      salary_net: 16500,
      salary_total: 18200,
      partner_salary: 0,
      financial_obligations: 2100,
      building_price: 1150000,
      available_price: 200000,
      user_age: 44,
      user_gov_id: '1000000007',
      first_building: false,
      supported_from_ministry: true,
    },
  },
  {
    number: 606,
    customerUid: 'reemalasiri',
    service: 'jointsearch',
    status: 'draft',
    daysAgo: 1.2,
    place: 'abha',
    description: 'أبحث عن معرض بمساحة 80 مترًا على شارع تجاري، بإيجار سنوي لا يتجاوز 60 ألفًا.',
    pictures: ['properties/living-room-03.jpg'],
  },
  {
    number: 605,
    customerUid: 'nouraaldossary',
    service: 'photography',
    status: 'provider_approved',
    daysAgo: 1.5,
    place: 'malqa',
    description: 'فيلا جاهزة للبيع، أحتاج صور الواجهة وقت الغروب وصورًا جوية.',
    provider: 'abdullahalshehri',
    offers: { abdullahalshehri: 650, rawafidalsharq: 800 },
    more: { area: 420, photographyType: 'داخلي وخارجي وجوي' },
  },
  {
    number: 604,
    customerUid: 'daralwaha',
    service: 'rentcontract',
    status: 'started',
    daysAgo: 2,
    place: 'rawdah',
    description: 'توثيق عقد إيجار سكني أو تجاري بين المؤجر والمستأجر.',
    isPaid: true,
    provider: 'rawafidalsharq',
    pictures: ['papers/title-deed.jpg'],
    more: {
      contract_type: 'housing',
      lessor_type: 'agent',
      lessor_gov_id: '1000000005',
      lessor_phone: '0500000005',
      lessor_birth_date: '1402/6/18',
      building_number: '3417',
      building_zip_code: '23435',
      building_extra_number: '7208',
      rent_type: 'biannual',
      rent_price: 46000,
      daily_fine_price: 50,
      collateral_price: 2000,
      water_price_type: 'fixed',
      water_price: 600,
      electricity_price_type: 'meter_reading',
    },
  },
  {
    number: 603,
    customerUid: 'khalidalghamdi',
    service: 'inspection',
    status: 'started',
    daysAgo: 2.6,
    place: 'shati',
    description: 'عمارة من أربعة أدوار أفكر في شرائها. يهمني العزل والسباكة قبل كل شيء.',
    provider: 'yousefalzahrani',
    more: { area: 610 },
  },
  {
    number: 602,
    customerUid: 'hindalmutairi',
    service: 'jointmarketing',
    status: 'cancelled_by_user',
    daysAgo: 3.1,
    place: 'rayyan',
    description: 'أرغب في تسويق شقتي للإيجار عن طريق شركاء فورلن.',
    pictures: ['properties/bedroom-02.jpg'],
    more: { reason_cancel: 'وجدت مستأجرًا من إعلاني على الخريطة.' },
  },
  {
    number: 601,
    customerUid: 'mohammedalqahtani',
    service: 'propertysearch',
    status: 'cancelled_by_user',
    daysAgo: 3.8,
    place: 'hittin',
    description: 'فيلا بخمس غرف في شمال الرياض، قريبة من مدرسة.',
    offers: { rawafidalsharq: 900 },
    more: {
      area: 350,
      realtyType: 'سكني',
      priceFrom: '1800000',
      priceTo: '2600000',
      buildingAge: '5',
      reason_cancel: 'أجّلنا الشراء إلى العام القادم.',
    },
  },
  {
    number: 558,
    customerUid: 'mohammedalqahtani',
    service: 'rentcontract',
    status: 'completed',
    daysAgo: 64,
    place: 'muruj',
    description: 'توثيق عقد إيجار سكني أو تجاري بين المؤجر والمستأجر.',
    isPaid: true,
    provider: 'rawafidalsharq',
    pictures: ['papers/title-deed.jpg'],
    more: {
      contract_type: 'housing',
      lessor_type: 'owner',
      rent_type: 'annual',
      rent_price: 38000,
      provider_rating: '5.0',
    },
  },
  {
    // The provider rated this order in the chat. Ratings from chats have no order number, so `ratedOrders` does not
    // include this order.
    number: 595,
    customerUid: 'mohammedalqahtani',
    service: 'photography',
    status: 'completed',
    daysAgo: 67.8,
    place: 'muruj',
    description: 'صور لشقة مفروشة، ويفضل في الصباح.',
    isCash: false,
    isPaid: true,
    provider: 'abdullahalshehri',
    more: { user_rating: '4.0', provider_rating: '5.0' },
  },
  {
    number: 557,
    customerUid: 'mohammedalqahtani',
    service: 'jointmarketing',
    status: 'completed',
    daysAgo: 118,
    place: 'muruj',
    description: 'أرغب في تسويق شقتي للإيجار عن طريق شركاء فورلن.',
    isPaid: true,
    provider: 'rawafidalsharq',
    pictures: ['properties/apartment-building-01.jpg', 'properties/kitchen-01.jpg'],
    more: { provider_rating: '4.0' },
  },
  {
    number: 556,
    customerUid: 'nouraaldossary',
    service: 'fundingrequest',
    status: 'finished',
    daysAgo: 130,
    place: 'yasmin',
    description: 'ندرس بياناتك ونرفع طلبك إلى جهة التمويل، ونتابعه حتى الموافقة.',
    isPaid: true,
    provider: 'rawafidalsharq',
    more: { funding_service: 'shl', funding_type: 'apartment', work_type: 'private', salary_net: 21000, user_age: 37 },
  },
];

/** What customers have ordered from each provider. */
const jobsByProvider: Record<string, { service: string; descriptions: string[] }> = {
  abdullahalshehri: {
    service: 'photography',
    descriptions: [
      'تصوير فيلا من الداخل والخارج قبل عرضها للبيع.',
      'صور لشقة مفروشة، ويفضل في الصباح.',
      'Aerial photos of a corner plot.',
    ],
  },
  khalidalghamdi: {
    service: 'valuation',
    descriptions: ['تقييم شقة لغرض الرهن.', 'تقييم عمارة بين الورثة.', 'تقييم أرض قبل البيع.'],
  },
  rawafidalsharq: {
    service: 'propertysearch',
    descriptions: ['فيلا بخمس غرف قريبة من مدرسة.', 'شقة للإيجار قرب محطة القطار.', 'أرض سكنية على شارعين.'],
  },
  yousefalzahrani: {
    service: 'unitdivision',
    descriptions: ['فرز دورين بصكين مستقلين.', 'رفع مساحي لأرض سكنية.', 'مخطط معتمد لملحق علوي.'],
  },
  reemalasiri: {
    service: 'interiordesign',
    descriptions: ['تصميم مجلس وغرفة طعام.', 'ألوان وإضاءة لغرفة المعيشة.', 'تجهيز غرفة للأطفال.'],
  },
};

/** Creates an order for each rating that has an order number. Returns each order with the date of its rating. */
async function ratedOrders(context: SeedContext): Promise<[Order, Timestamp][]> {
  const given = Object.entries(await ratings.documents(context)).filter(([, { requestAdId }]) => requestAdId);
  return given.map(([path, { requestAdId, reviewer_id, reviewee_id, rating, date_time }], n) => {
    const isOfCustomer = path.includes('ratings_as_provider');
    const [by, provider] = isOfCustomer ? [reviewee_id, reviewer_id] : [reviewer_id, reviewee_id];
    const { service = '', descriptions = [] } = jobsByProvider[`${provider}`] ?? {};
    // The latest order still waits for the customer's rating, and some orders are not paid yet.
    const isLatest = n === 0;
    const order: Order = {
      number: Number(withoutNumberPrefix(`${requestAdId}`)),
      customerUid: `${by}`,
      service,
      status: isLatest ? 'finished' : 'completed',
      place: Object.keys(places)[n % 4] as keyof typeof places,
      description: descriptions[n % descriptions.length] ?? '',
      isCash: !isOfCustomer,
      isPaid: isOfCustomer && n >= 5,
      provider: `${provider}`,
      more: {
        user_rating: isOfCustomer ? `${rating}.0` : null,
        provider_rating: isLatest ? null : isOfCustomer ? '5.0' : `${rating}.0`,
      },
    };
    return [order, date_time as Timestamp];
  });
}

/** The statuses of the chosen offer and of all other offers, at each step of the order. */
const offerStatuses: Record<OrderStatus, [chosen: string, others: string]> = {
  draft: ['accept', 'accept'],
  cancelled_by_user: ['cancelled_by_user', 'cancelled_by_user'],
  provider_approved: ['approved', 'notAssigned'],
  started: ['started', 'notAssigned'],
  finished: ['finished', 'notAssigned'],
  completed: ['completed', 'notAssigned'],
};

async function documentsOf(
  order: Order,
  date: Timestamp,
  { picture }: SeedContext,
): Promise<Record<string, StoredMap>> {
  const { number, customerUid, status, place, provider, isPaid = false } = order;
  const id = `order${number}`;
  const service = catalogue.find(({ id }) => id === order.service);
  const customer = personOf(customerUid);
  const price = service?.price?.[0] ?? 0;
  const { offers = provider ? { [provider]: price } : {} } = order;
  const { city, name, point } = places[place];
  const isLocalService = service?.type === 'service';
  const { isCash = isLocalService } = order;

  const documents: Record<string, StoredMap> = {
    [`orders/${id}`]: {
      id,
      order_number: `RO00${number}`,
      ...statusFields(status),
      order_type: service?.type ?? null,
      service_code: service?.code ?? null,
      city,
      location_name: name,
      location_point: point,
      description: order.description,
      date_time: date,
      finished_time: date,
      cancel_date: date,
      ...(order.service === 'rentcontract' && { contract_start_date: date }),
      user_uid: customerUid,
      user_phone: phoneOf(customer),
      [isLocalService ? 'name' : 'user_full_name']: customer.name,
      provider_uid: provider ?? null,
      is_local: isLocalService,
      is_cash: isCash,
      is_paid: isPaid,
      is_offered: Object.keys(offers).length > 0,
      offer_price: price,
      images_urls: await Promise.all((order.pictures ?? []).map(picture)),
      video_urls: [],
      reason_cancel: null,
      provider_rating: null,
      hide_order_from_user: false,
      price_type: null,
      price_type_value: null,
      ...order.more,
    },
  };
  for (const [uid, price] of Object.entries(offers))
    documents[`orders/${id}/suggested_providers/${uid}`] = {
      uid,
      price,
      name: personOf(uid).name,
      offer_status: offerStatuses[status][uid === provider ? 0 : 1],
      reason_cancel: null,
    };
  if (!isCash && status !== 'cancelled_by_user') {
    const fee = { id, paymentCase: 'OrderPrice', item: `orders/${id}`, number: `RO00${number}`, price, date };
    documents[`users/${customerUid}/financial_movement/${id}`] = { ...newMovement(fee), is_paid: isPaid };
  }
  return documents;
}

export const orders: Seed = {
  name: 'orders',
  async documents(context) {
    const recent = latestOrders.map((order): [Order, Timestamp] => [order, context.daysAgo(order.daysAgo)]);
    const all = [...recent, ...(await ratedOrders(context))];
    return Object.assign({}, ...(await Promise.all(all.map(([order, date]) => documentsOf(order, date, context)))));
  },
};
