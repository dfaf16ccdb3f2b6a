// What each index holds: the documents of a collection as hits, and what filters and typed texts find in them.

import type { Json } from '#wire/encoding.ts';
import type { Hit, SearchIndexName } from '#wire/search.ts';
import { GeoPoint, type Stored, type StoredMap, Timestamp } from '#wire/values.ts';
import { marksOf, placeMark } from '../marketWords.ts';
import { keysLike } from '../rules/access.ts';
import { proofsOfDeed } from '../rules/advertisement.ts';
import { rules } from '../rules/rules.ts';
import { numberIn } from './numberIn.ts';

type Answer = [key: string, value: Json | undefined];

export type IndexDefinition = {
  collection: string;
  hitOf(document: StoredMap): Hit;
  /** Facets of which an entry has one of each list, or nobody finds it. */
  shown?: string[][];
  /** What filters find beside the hit's own keys. */
  answersIn(hit: Hit): Answer[];
  /** The keys whose words a typed text finds. */
  texts: string[];
  /** What a home says itself, not in its texts: what it is, its city and its rooms. */
  says?(hit: Hit): string[];
};

/** What people tell the platform alone. */
const keptBackOfAds = ['notes', 'phone_number', 'price'];

const listings: IndexDefinition = {
  collection: 'campaigns',
  hitOf: (document) => {
    const hit = without([...proofsOfDeed, 'seconds'], plainMap(document));
    if (document.date_time instanceof Timestamp) hit.seconds = document.date_time.seconds;
    const area = numberIn(hit.area);
    if (area !== undefined) hit.area = Math.round(area);
    return hit;
  },
  answersIn: (hit) => {
    const answers = formAnswers(hit);
    // The forms have a word of their own for it.
    if (hit.campaign_ownership === 'intermediary') answers.push(['campaign_ownership', 'Authorized']);
    // Older ones do not say that they are not special.
    if (!hit.campaign_type) answers.push(['campaign_type', 'normal']);
    return answers;
  },
  texts: ['campaign_number', 'location_name', 'description', 'publisherName', 'search_data'],
  says: (hit) => {
    const named = (key: string) => `${valueIn(hit.search_data ?? null, key) ?? ''}`;
    const details = Object.entries(hit.more_details ?? {});
    const rooms = [...details, ...formAnswers(hit)].filter(([key]) => key === 'bedrooms');
    // "swimming_pool", "hasFurniture"
    const ticked = details.flatMap(([key, value]) => (value === true ? key.replace(/_|(?=[A-Z])/g, ' ') : []));
    const [city, region] = [named('city_ar'), named('region_ar')];
    return [
      ...marksOf(`${named('category_ar')} ${named('category_en')}`),
      ...rooms.flatMap(([, count]) => marksOf(`${count} rooms`)),
      ...marksOf(ticked.join(', ')).filter((mark) => mark.startsWith('has:')),
      placeMark('city', city),
      placeMark('region', region),
      // A town without districts is stored as one, and its region as the city.
      ...(city === region ? [placeMark('city', named('district_ar'))] : []),
    ];
  },
};

const sponsoredAds: IndexDefinition = {
  collection: 'sponsored_ads',
  shown: [['is_approved:true']],
  hitOf: (document) => without(keptBackOfAds, plainMap(document)),
  answersIn: () => [],
  texts: ['campaign_number', 'location_name', 'company_activity', 'ad_text'],
};

export const indexes: Record<SearchIndexName, IndexDefinition> = { listings, sponsored_ads: sponsoredAds };

/** Advertisers answer the forms. They could say there what only the services say, or stand elsewhere, on top or as another's. */
const isNoAnswer = keysLike([
  ...(rules['campaigns/{campaign}']?.services ?? []),
  ...['location_point', 'date_time', 'seconds', 'advertiser_uid'],
]);

/** All answers that were given in the form of the advertisement's category. */
function formAnswers(hit: Hit): Answer[] {
  const attributes = listIn(hit, 'pages').flatMap((page) => listIn(page, 'attributes'));
  return attributes.flatMap((attribute) => {
    const key = `${valueIn(attribute, 'parametar_key') ?? ''}`.trim();
    if (key === '' || key === 'null' || isNoAnswer(key.split('.')[0] as string)) return [];
    // A city is looked for by either of its names.
    const languages = valueIn(attribute, 'attribue_type') === 'Map_City' ? ['ar', 'en'] : ['en'];
    return listIn(attribute, 'values').flatMap((answer) =>
      languages.map((language): Answer => [key, valueIn(answer, language)]),
    );
  });
}

// People write these documents, so nothing in them is sure.
function valueIn(map: Json, key: string): Json | undefined {
  return map && typeof map === 'object' && !Array.isArray(map) ? map[key] : undefined;
}

function listIn(map: Json, key: string): Json[] {
  const list = valueIn(map, key);
  return Array.isArray(list) ? list : [];
}

const without = (keys: string[], hit: Hit): Hit =>
  Object.fromEntries(Object.entries(hit).filter(([key]) => !keys.includes(key)));

function plainMap(map: StoredMap): Hit {
  return Object.fromEntries(Object.entries(map).map(([key, value]) => [key, plain(value)]));
}

function plain(value: Stored): Json {
  if (value === null || typeof value !== 'object') return value;
  if (value instanceof Timestamp) return { _seconds: value.seconds, _nanoseconds: value.nanoseconds };
  if (value instanceof GeoPoint) return { _latitude: value.latitude, _longitude: value.longitude };
  return Array.isArray(value) ? value.map(plain) : plainMap(value);
}
