// Who advertises what and where, and what has become of each advertisement.

import type { Point } from '../../maps/places.ts';
import type { Language } from '../../serverPages/language.ts';
import { Chance } from '../Chance.ts';
import { mohammed } from '../people.ts';
import { type Kind, kinds } from './kinds.ts';
import { cityNamed, districtNamed, spotIn, spotInDistrict, spotOutside } from './spots.ts';

export type Fate =
  | 'shown'
  | 'featured'
  /** An offer of the platform itself. */
  | 'offer'
  /** Waits for approval, which is only needed in categories with a form. */
  | 'pending'
  /** Has to be renewed by the advertiser. */
  | 'expired'
  | 'completed'
  | 'suspended'
  | 'blocked';

export type Plan = {
  kind: Kind;
  spot: Point;
  /** The uid of the advertiser. */
  by: string;
  fate: Fate;
  language: Language;
  /** Whether the title deed was confirmed or waits for review. */
  deed?: 'confirmed' | 'waiting';
  hasNoPictures?: boolean;
  isFilmed?: boolean;
};

type Chosen = Omit<Plan, 'kind' | 'spot' | 'language'> & { code: string; at: Point | [city: string, district: string] };

const noura = 'nouraaldossary';

const chosen: Chosen[] = [
  // Around the place where the offers open for users who do not share their location.
  { code: 'cat_40', at: [24.7265, 46.2612], by: 'vorlenoffers', fate: 'offer' },
  { code: 'cat_27', at: [24.7241, 46.2641], by: 'vorlenoffers', fate: 'offer' },
  { code: 'cat_40', at: [24.7279, 46.2638], by: 'vorlenoffers', fate: 'offer' },
  { code: 'cat_26', at: [24.7233, 46.2603], by: noura, fate: 'featured' },
  { code: 'cat_40', at: [24.7252, 46.2589], by: noura, fate: 'featured' },
  { code: 'cat_27', at: [24.7228, 46.2628], by: noura, fate: 'featured', isFilmed: true },

  // Around the place where the map opens: one example of each appearance that an advertisement can have.
  { code: 'cat_15', at: ['Riyadh', 'Al Narjis'], by: noura, fate: 'featured' },
  { code: 'cat_37', at: ['Riyadh', 'Al Narjis'], by: 'vorlenoffers', fate: 'offer' },
  { code: 'cat_4', at: ['Riyadh', 'Al Narjis'], by: noura, fate: 'shown', deed: 'confirmed' },
  { code: 'cat_3', at: ['Riyadh', 'Al Narjis'], by: noura, fate: 'shown', hasNoPictures: true },
  { code: 'cat_1', at: ['Riyadh', 'Al Narjis'], by: noura, fate: 'shown' },
  { code: 'cat_40', at: ['Riyadh', 'Al Arid'], by: 'abdullahalshehri', fate: 'shown' },

  // The advertisements of one user, one in each state.
  { code: 'cat_15', at: ['Riyadh', 'Al Yasmin'], by: mohammed, fate: 'shown', deed: 'confirmed' },
  { code: 'cat_1', at: ['Riyadh', 'An Nada'], by: mohammed, fate: 'featured' },
  { code: 'cat_41', at: ['Riyadh', 'Al Olaya'], by: mohammed, fate: 'pending' },
  { code: 'cat_2', at: ['Riyadh', 'Al Malaz'], by: mohammed, fate: 'expired' },
  { code: 'cat_16', at: ['Riyadh', 'As Suwaidi'], by: mohammed, fate: 'completed' },
  { code: 'cat_36', at: ['Riyadh', 'Qurtubah'], by: mohammed, fate: 'suspended' },

  { code: 'cat_3', at: ['Tabuk', 'Al Muruj'], by: 'salmanalanazi', fate: 'shown', deed: 'waiting' },
  { code: 'cat_3', at: ['Tabuk', 'Al Masif'], by: 'salmanalanazi', fate: 'shown', deed: 'confirmed' },
  { code: 'cat_3', at: ['Tabuk', 'Ar Rawdah'], by: 'salmanalanazi', fate: 'shown' },
  { code: 'cat_1', at: ['Buraydah', 'Ar Rayyan'], by: 'hindalmutairi', fate: 'shown', deed: 'waiting' },
  { code: 'cat_3', at: ['Riyadh', 'Al Mahdiyah'], by: 'saadalharbi', fate: 'blocked' },
];

/** Number of the other advertisements in each city. */
const cities: Record<string, number> = {
  Riyadh: 96,
  Diriyah: 4,
  'Al Kharj': 3,
  Jeddah: 44,
  Makkah: 13,
  Taif: 7,
  Madinah: 13,
  Yanbu: 2,
  Dammam: 16,
  Khobar: 14,
  Dhahran: 4,
  Qatif: 3,
  'Al Ahsa': 6,
  Jubail: 3,
  Buraydah: 7,
  Unaizah: 2,
  Abha: 7,
  'Khamis Mushait': 4,
  Tabuk: 4,
  Hail: 5,
  Jazan: 4,
  Sabya: 1,
  Najran: 4,
  Arar: 3,
  Rafha: 1,
  Sakaka: 3,
  'Al Bahah': 3,
  Baljurashi: 1,
};

/** Advertisers by region number. All other regions use `elsewhere`: a company, and a broker with many clients. */
const advertisers: Record<number, string[]> = {
  1: [noura, noura, noura, noura, 'yousefalzahrani', 'abdullahalshehri'],
  2: ['daralwaha', 'daralwaha', 'daralwaha', 'khalidalghamdi'],
  5: ['rawafidalsharq'],
  6: ['reemalasiri', 'daralwaha'],
};
const elsewhere = ['daralwaha', noura];

const fates: [fate: Fate, weight: number][] = [
  ['shown', 70],
  ['featured', 8],
  ['offer', 3],
  ['expired', 5],
  ['completed', 4],
  ['suspended', 3],
  ['blocked', 1.5],
];
const withForm: typeof fates = [...fates, ['pending', 12]];

export const hasForm = ({ code }: Kind) => ['cat_40', 'cat_41', 'cat_42', 'cat_43'].includes(code);

export function plans(): Plan[] {
  const chance = new Chance(7);
  const first = chosen.map(({ code, at: [one, other], ...plan }): Plan => {
    const spot: Point =
      typeof one === 'string' ? spotInDistrict(districtNamed(one, `${other}`), chance) : [one, Number(other)];
    return { ...plan, spot, kind: kinds.find((kind) => kind.code === code) as Kind, language: 'ar' };
  });
  const rest = kinds.flatMap((kind) =>
    Array<Kind>(kind.count - first.filter((plan) => plan.kind === kind).length).fill(kind),
  );
  const places = Object.entries(cities).flatMap(([name, count]) => Array<string>(count).fill(name));
  const others = chance.some(rest, rest.length).map((kind, n): Plan => {
    const city = cityNamed(places[n] as string);
    const [fate] = chance.weighted(hasForm(kind) ? withForm : fates, ([, weight]) => weight);
    return {
      kind,
      spot: (kind.isOutside ? spotOutside : spotIn)(city, chance),
      by: fate === 'offer' ? 'vorlenoffers' : chance.oneOf(advertisers[city.region_id] ?? elsewhere),
      fate,
      language: chance.happens(0.14) ? 'en' : 'ar',
      ...(chance.happens(0.12) && { deed: 'confirmed' }),
    };
  });
  return [...first, ...others];
}
