// Three hundred advertisements all over the country, stored exactly as the app stores them.

import { GeoPoint, type StoredMap } from '#wire/values.ts';
import { placeAt } from '../../maps/placeAt.ts';
import { addressLine } from '../../maps/placeNames.ts';
import { country } from '../../maps/places.ts';
import { qrCodeFields } from '../../triggers/campaignCodes.ts';
import { allCategories, commissionOf } from '../categories/categories.ts';
import { landPrice } from '../landPrice.ts';
import { personOf, phoneOf } from '../people.ts';
import type { Seed, SeedContext } from '../Seed.ts';
import { SeededRandom } from '../SeededRandom.ts';
import { answersByCategory, fillInForm } from './answers.ts';
import { writeDescription } from './descriptions.ts';
import { type Details, detailsOf, storedDetails } from './details.ts';
import { roundPrice } from './kinds.ts';
import { picturesByLook, showsPool } from './pictures.ts';
import { hasForm, type Plan, plans, type SampleState } from './plans.ts';

/** The seeded advertisements get the numbers 701 to 1000. Those that users publish start after them. */
const firstNumber = 701;

const videoFile = 'properties/rest-house.mp4';

/** The lowest and the highest age of the advertisements in each state, in days. */
const ageRanges: Record<SampleState, [number, number]> = {
  shown: [0.1, 80],
  featured: [0.1, 30],
  offer: [0.1, 30],
  pending: [0.05, 1.5],
  expired: [95, 160],
  completed: [20, 200],
  suspended: [15, 120],
  blocked: [5, 60],
};

const fieldsByState: Record<SampleState, StoredMap> = {
  shown: {},
  featured: { campaign_type: 'special' },
  offer: { isQeshOffer: true },
  pending: { is_active: false, status: 'pending' },
  expired: { is_active: false, need_update: true },
  completed: { is_active: false, campaign_status: 'completed', is_paid: true },
  suspended: { is_active: false, campaign_status: 'suspended' },
  blocked: { is_active: false, campaign_status: 'blocked' },
};

export const campaigns: Seed = {
  name: 'campaigns',
  async documents(context) {
    const documents: Record<string, StoredMap> = {};
    for (const [n, plan] of plans().entries()) {
      const id = `listing${firstNumber + n}`;
      documents[`campaigns/${id}`] = await documentOf(plan, n, context);
    }
    for (const [campaign, reporter, reason] of reports)
      documents[`campaigns/${campaign}/reports/${reporter}`] = {
        id: reporter,
        reporter_id: reporter,
        reason_ar: reason.ar,
        reason_en: reason.en,
        another_reason: null,
        date_time: context.daysAgo(0.7),
      };
    return documents;
  },
};

const isGone = { ar: 'العقار غير متاح', en: 'The property is no longer available' };
const wrongPrice = { ar: 'السعر غير صحيح', en: 'The price is wrong' };

const reports: [campaign: string, reporter: string, reason: typeof isGone][] = [
  ['listing711', 'hindalmutairi', isGone],
  ['listing711', 'salmanalanazi', isGone],
  ['listing740', 'mohammedalqahtani', wrongPrice],
];

async function documentOf(plan: Plan, n: number, context: SeedContext): Promise<StoredMap> {
  // Each advertisement has its own random numbers, so that changing one does not change the others.
  const random = new SeededRandom(300 + n);
  const { kind, location, state, language, deed } = plan;
  const advertiser = personOf(plan.advertiserUid);
  const isBroker = advertiser.more?.profile_type === 'intermediary' || advertiser.provider !== undefined;
  const category = allCategories.find(({ code }) => code === kind.code) as (typeof allCategories)[number];
  const area = random.integer(...kind.area);
  const price = roundPrice(kind.price(area, landPrice(location)), random);
  const pictures = plan.hasNoPictures ? [] : await picturesOf(plan, n, random, context);
  const [thumbnail = await context.picture('campaign-default.png')] = pictures;
  const details = detailsOf(kind, area, random, { hasPool: showsPool(thumbnail) });
  const names = namesAt(location);
  const place = language === 'ar' && names.isDistrict ? `حي ${names.place.ar}` : names.place[language];
  const description = writeDescription(kind, { place, area, details, language, random });
  const age = random.between(...ageRanges[state]);

  const id = `listing${firstNumber + n}`;
  const document: StoredMap = {
    id,
    campaign_number: `RL00${firstNumber + n}`,
    category_code: kind.code,
    campaign_type: 'normal',
    campaign_status: 'published',
    isQeshOffer: false,
    is_active: true,
    need_update: false,
    status: '',
    is_paid: false,
    is_pending: false,
    ...fieldsByState[state],

    advertiser_uid: advertiser.uid,
    publisherName: advertiser.name,
    phone_number: phoneOf(advertiser),
    licenceId: isBroker ? `72000${random.integer(10_000, 99_999)}` : null,
    campaign_ownership: isBroker ? 'intermediary' : 'owner',
    campaign_relationShip: ['cat_1', 'cat_35'].includes(kind.code)
      ? random.pick([/عوائل|families/.test(description) ? 'married' : 'single', 'married'])
      : null,

    location_name: names.line[language],
    location_point: new GeoPoint(...location),
    search_data: { ...names.forSearch, category_ar: category.name[0], category_en: category.name[1] },
    area,
    price,
    districtPrice: kind.isPricedByMetre ? Math.round(price / area) : null,
    rent_type: kind.rent ?? null,
    rent_daily_values: [],
    description,
    info: '',
    rights: '',
    is_restrictions: false,
    code_matching: details.age < 5,
    plannedNum: kind.look === 'land' ? `${random.integer(1100, 3900)}` : null,
    leasing: null,
    floor_no: null,
    more_details: storedDetails(details, kind.rent),

    images_urls: pictures.length > 0 ? pictures : [thumbnail],
    video_urls: plan.isFilmed ? [await context.picture(videoFile)] : [],
    thumbnail_url: thumbnail,
    has_thumbnail: true,
    is_default_image: pictures.length === 0,
    is_new: false,
    pages: [],
    commission: commissionOf(category),

    date_time: context.daysAgo(age),
    last_edit_date_time: context.daysAgo(age * random.next()),
    seen_count: state === 'pending' ? 0 : Math.ceil(age * random.between(2, 11)),
    published_from_qesh: false,
    pemimunADMessageAR: '',
    pemimunADMessageEN: '',
    ...qrCodeFields(id, context),

    verified_building_instrument_number: deed ? `3101${random.integer(10_000_000, 99_999_999)}` : null,
    verified_building_instrument_image_url: deed ? await context.picture('papers/title-deed.jpg') : null,
    verified_building_identity_type: deed ? 'governmental' : null,
    verified_building_identity_number: deed ? `10000000${advertiser.number}` : null,
    verified_building_is_confirmed: deed === 'confirmed',
  };
  return hasForm(kind) ? convertToForm(document, plan, details, random, context) : document;
}

/**
 * Converts an advertisement for a category with a form. The answers are stored in the form's pages and also as texts in
 * the document.
 */
async function convertToForm(
  document: StoredMap,
  { kind, state }: Plan,
  { networks, streetWidth }: Details,
  random: SeededRandom,
  context: SeedContext,
): Promise<StoredMap> {
  const [area, price] = [Number(document.area), Number(document.price)];
  const names = document.search_data as StoredMap;
  const images = (document.images_urls as string[]).map((url) => ({ url, url_type: 'IMAGE' }));
  const isFilmed = kind.look === 'chalet' && state === 'featured';
  const films = isFilmed ? [await context.picture(videoFile)] : [];
  const { pages, keys } = fillInForm(
    kind.code,
    {
      address: `${document.location_name}`,
      city: { ar: `${names.city_ar}`, en: `${names.city_en}` },
      street: { ar: `شارع عرض ${streetWidth} م`, en: `${streetWidth} m wide` },
      coverage: networks.map((network) => ({ stc: 'STC', mobily: 'Mobily', zain: 'Zain' })[network] ?? network),
      price: `${price}`,
      area: `${area}`,
      district_price: (price / area).toFixed(2),
      description: `${document.description}`,
      publisherName: `${document.publisherName}`,
      phone_number: `${document.phone_number}`,
      licence_id: document.licenceId ? `${document.licenceId}` : undefined,
      campaign_ownership: document.campaign_ownership === 'owner' ? 'Owner' : 'Authorized',
      terms_condition: 'true',
      ...answersByCategory[kind.code]?.(area, price, random, { hasPool: showsPool(`${document.thumbnail_url}`) }),
    },
    {
      media: [...images.slice(0, 3), ...films.map((url) => ({ url, url_type: 'VIDEO' }))],
      facilities_media: images.slice(3),
    },
  );
  return {
    ...document,
    more_details: null,
    districtPrice: keys.district_price ? Number(keys.district_price) : null,
    video_urls: films,
    is_new: true,
    pages,
    ...keys,
  };
}

/**
 * Chooses pictures for an advertisement. The first one is taken outside. Consecutive advertisements start with
 * different pictures.
 */
async function picturesOf(
  { kind }: Plan,
  n: number,
  random: SeededRandom,
  { picture }: SeedContext,
): Promise<string[]> {
  const { outside, inside = [] }: { outside: string[]; inside?: string[][] } = picturesByLook[kind.look];
  const rooms = random.sample(inside, random.integer(2, 5)).map((room) => random.pick(room));
  const shown = new Set([outside[n % outside.length] as string, ...rooms]);
  return Promise.all(Array.from(shown, (name) => picture(`properties/${name}.jpg`)));
}

/** Returns the place names that the app stores with an advertisement at this location. */
function namesAt(location: Plan['location']) {
  const found = placeAt(location);
  if (!found) throw new RangeError(`There is no city at ${location}.`);
  const { region, city, district } = found;
  const [place, around] = district ? [district, city] : [city, region];
  return {
    place: { ar: place.name_ar, en: place.name_en },
    isDistrict: district !== undefined,
    line: { ar: addressLine(found, 'ar'), en: addressLine(found, 'en') },
    forSearch: {
      district_ar: place.name_ar,
      district_en: place.name_en,
      region_ar: region.name_ar,
      region_en: region.name_en,
      city_ar: around.name_ar,
      city_en: around.name_en,
      country_ar: country.name_ar,
      country_en: country.name_en,
    },
  };
}
