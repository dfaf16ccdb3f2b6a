// Plans for the sample advertisements: the advertiser, category, location and state of each one.

import type { Point } from '../../maps/places.ts';
import type { Language } from '../../serverPages/language.ts';
import { mohammed } from '../people.ts';
import { SeededRandom } from '../SeededRandom.ts';
import { type Kind, kinds } from './kinds.ts';
import { cityNamed, districtNamed, locationIn, locationInDistrict, ruralLocationIn } from './locations.ts';

export type SampleState =
  | 'shown'
  | 'featured'
  /** An advertisement by the platform itself. */
  | 'offer'
  /** An advertisement that waits for approval, which is only needed in categories with a form. */
  | 'pending'
  /** An advertisement that the advertiser has to renew. */
  | 'expired'
  | 'completed'
  | 'suspended'
  | 'blocked';

export type Plan = {
  kind: Kind;
  location: Point;
  /** The uid of the advertiser. */
  advertiserUid: string;
  state: SampleState;
  language: Language;
  /** Whether the title deed was confirmed or is pending. */
  deed?: 'confirmed' | 'waiting';
  hasNoPictures?: boolean;
  isFilmed?: boolean;
};

type FixedPlan = Omit<Plan, 'kind' | 'location' | 'language'> & {
  code: string;
  place: Point | [city: string, district: string];
};

const noura = 'nouraaldossary';

const fixedPlans: FixedPlan[] = [
  // Near the default position of the screen with the platform's own advertisements.
  { code: 'cat_40', place: [24.7265, 46.2612], advertiserUid: 'vorlenoffers', state: 'offer' },
  { code: 'cat_27', place: [24.7241, 46.2641], advertiserUid: 'vorlenoffers', state: 'offer' },
  { code: 'cat_40', place: [24.7279, 46.2638], advertiserUid: 'vorlenoffers', state: 'offer' },
  { code: 'cat_26', place: [24.7233, 46.2603], advertiserUid: noura, state: 'featured' },
  { code: 'cat_40', place: [24.7252, 46.2589], advertiserUid: noura, state: 'featured' },
  { code: 'cat_27', place: [24.7228, 46.2628], advertiserUid: noura, state: 'featured', isFilmed: true },

  // Near the default position of the map: one example of each way in which an advertisement can look.
  { code: 'cat_15', place: ['Riyadh', 'Al Narjis'], advertiserUid: noura, state: 'featured' },
  { code: 'cat_37', place: ['Riyadh', 'Al Narjis'], advertiserUid: 'vorlenoffers', state: 'offer' },
  { code: 'cat_4', place: ['Riyadh', 'Al Narjis'], advertiserUid: noura, state: 'shown', deed: 'confirmed' },
  { code: 'cat_3', place: ['Riyadh', 'Al Narjis'], advertiserUid: noura, state: 'shown', hasNoPictures: true },
  { code: 'cat_1', place: ['Riyadh', 'Al Narjis'], advertiserUid: noura, state: 'shown' },
  { code: 'cat_40', place: ['Riyadh', 'Al Arid'], advertiserUid: 'abdullahalshehri', state: 'shown' },

  // The advertisements of one user, one in each state.
  { code: 'cat_15', place: ['Riyadh', 'Al Yasmin'], advertiserUid: mohammed, state: 'shown', deed: 'confirmed' },
  { code: 'cat_1', place: ['Riyadh', 'An Nada'], advertiserUid: mohammed, state: 'featured' },
  { code: 'cat_41', place: ['Riyadh', 'Al Olaya'], advertiserUid: mohammed, state: 'pending' },
  { code: 'cat_2', place: ['Riyadh', 'Al Malaz'], advertiserUid: mohammed, state: 'expired' },
  { code: 'cat_16', place: ['Riyadh', 'As Suwaidi'], advertiserUid: mohammed, state: 'completed' },
  { code: 'cat_36', place: ['Riyadh', 'Qurtubah'], advertiserUid: mohammed, state: 'suspended' },

  { code: 'cat_3', place: ['Tabuk', 'Al Muruj'], advertiserUid: 'salmanalanazi', state: 'shown', deed: 'waiting' },
  { code: 'cat_3', place: ['Tabuk', 'Al Masif'], advertiserUid: 'salmanalanazi', state: 'shown', deed: 'confirmed' },
  { code: 'cat_3', place: ['Tabuk', 'Ar Rawdah'], advertiserUid: 'salmanalanazi', state: 'shown' },
  { code: 'cat_1', place: ['Buraydah', 'Ar Rayyan'], advertiserUid: 'hindalmutairi', state: 'shown', deed: 'waiting' },
  { code: 'cat_3', place: ['Riyadh', 'Al Mahdiyah'], advertiserUid: 'saadalharbi', state: 'blocked' },
];

/** Number of additional advertisements in each city. */
const countsByCity: Record<string, number> = {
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

/**
 * Advertisers by region number. All other regions use `defaultAdvertisers`: a company, and a broker with many clients.
 */
const advertisers: Record<number, string[]> = {
  1: [noura, noura, noura, noura, 'yousefalzahrani', 'abdullahalshehri'],
  2: ['daralwaha', 'daralwaha', 'daralwaha', 'khalidalghamdi'],
  5: ['rawafidalsharq'],
  6: ['reemalasiri', 'daralwaha'],
};
const defaultAdvertisers = ['daralwaha', noura];

const stateWeights: [state: SampleState, weight: number][] = [
  ['shown', 70],
  ['featured', 8],
  ['offer', 3],
  ['expired', 5],
  ['completed', 4],
  ['suspended', 3],
  ['blocked', 1.5],
];
const stateWeightsWithForm: typeof stateWeights = [...stateWeights, ['pending', 12]];

export const hasForm = ({ code }: Kind) => ['cat_40', 'cat_41', 'cat_42', 'cat_43'].includes(code);

export function plans(): Plan[] {
  const random = new SeededRandom(7);
  const fixed = fixedPlans.map(({ code, place: [one, other], ...plan }): Plan => {
    const location: Point =
      typeof one === 'string' ? locationInDistrict(districtNamed(one, `${other}`), random) : [one, Number(other)];
    return { ...plan, location, kind: kinds.find((kind) => kind.code === code) as Kind, language: 'ar' };
  });
  const remainingKinds = kinds.flatMap((kind) =>
    Array<Kind>(kind.count - fixed.filter((plan) => plan.kind === kind).length).fill(kind),
  );
  const cityNames = Object.entries(countsByCity).flatMap(([name, count]) => Array<string>(count).fill(name));
  const others = random.sample(remainingKinds, remainingKinds.length).map((kind, n): Plan => {
    const city = cityNamed(cityNames[n] as string);
    const [state] = random.pickWeighted(hasForm(kind) ? stateWeightsWithForm : stateWeights, ([, weight]) => weight);
    return {
      kind,
      location: (kind.isOutside ? ruralLocationIn : locationIn)(city, random),
      advertiserUid:
        state === 'offer' ? 'vorlenoffers' : random.pick(advertisers[city.region_id] ?? defaultAdvertisers),
      state,
      language: random.chance(0.14) ? 'en' : 'ar',
      ...(random.chance(0.12) && { deed: 'confirmed' }),
    };
  });
  return [...fixed, ...others];
}
