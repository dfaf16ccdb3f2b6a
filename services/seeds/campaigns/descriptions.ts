import type { Language, Text } from '../../serverPages/language.ts';
import type { SeededRandom } from '../SeededRandom.ts';
import type { Details } from './details.ts';
import type { Feature, Kind } from './kinds.ts';
import { openings, remarks } from './phrases.ts';

/**
 * Returns a number with its noun in Arabic, such as "3 rooms". One and two are expressed by the noun alone. The noun
 * also has different forms after 3 to 10 and after larger numbers.
 */
function countInArabic(
  count: number,
  [one, two, few, many]: [one: string, two: string, few: string, many: string],
): string {
  if (count === 1) return one;
  if (count === 2) return two;
  return `${count} ${count <= 10 ? few : many}`;
}

const plural = (count: number, thing: string) => `${count} ${thing}${count === 1 ? '' : 's'}`;

const featureNames: Record<Feature, Text> = {
  driver_room: { ar: 'غرفة سائق', en: 'driver’s room' },
  hasFurniture: { ar: 'أثاث كامل', en: 'fully furnished' },
  maid_room: { ar: 'غرفة عاملة', en: 'maid’s room' },
  swimming_pool: { ar: 'مسبح', en: 'pool' },
  garden: { ar: 'حديقة', en: 'garden' },
  extension_room: { ar: 'ملحق', en: 'annex' },
  elevator: { ar: 'مصعد', en: 'lift' },
  outSideStairs: { ar: 'درج خارجي', en: 'outside stairs' },
  basement: { ar: 'قبو', en: 'basement' },
  air_conditioning: { ar: 'تكييف مركزي', en: 'central air conditioning' },
  fire_chimney: { ar: 'مشب', en: 'fireplace' },
  car_garage: { ar: 'كراج', en: 'garage' },
};

const roomsIn: Record<Language, (details: Details) => string[]> = {
  ar: ({ bedrooms, livingRooms, bathrooms }) => [
    countInArabic(bedrooms, ['غرفة نوم', 'غرفتا نوم', 'غرف نوم', 'غرفة نوم']),
    ...(livingRooms ? [countInArabic(livingRooms, ['صالة', 'صالتان', 'صالات', 'صالة'])] : []),
    countInArabic(bathrooms, ['دورة مياه', 'دورتا مياه', 'دورات مياه', 'دورة مياه']),
  ],
  en: ({ bedrooms, livingRooms, bathrooms }) => [
    plural(bedrooms, 'bedroom'),
    ...(livingRooms ? [plural(livingRooms, 'living room')] : []),
    plural(bathrooms, 'bathroom'),
  ],
};

function joinList(things: string[], language: Language): string {
  const list = things.join(language === 'ar' ? '، ' : ', ');
  return `${list.slice(0, 1).toUpperCase()}${list.slice(1)}.`;
}

const saysNew = /جديد|حديث|ضمان|\bnew\b|modern/i;
const saysOld = /مجدد|renovated/i;
const saysPool = /مسبح|pool/i;

/** Writes the text of an advertisement: an opening line, the facts, and a closing remark. */
export function writeDescription(
  { code }: Kind,
  {
    place,
    area,
    details,
    language,
    random,
  }: { place: string; area: number; details: Details; language: Language; random: SeededRandom },
): string {
  const { bedrooms, features, side, streetWidth, age } = details;
  const hasPool = features.includes('swimming_pool');
  const fits = (phrase: string) => !(age === 0 ? saysOld : saysNew).test(phrase) && (hasPool || !saysPool.test(phrase));
  const pickPhrase = (phrases: typeof openings) => random.pick((phrases[code]?.[language] ?? []).filter(fits));
  const isArabic = language === 'ar';
  const street = isArabic
    ? [`المساحة ${area} م²`, `الواجهة ${side.name}`, `الشارع ${streetWidth} م`]
    : [`${area} m²`, `facing ${side.name_en.toLowerCase()}`, `on a ${streetWidth} m street`];
  const things = features.map((feature) => featureNames[feature][language]);
  return [
    pickPhrase(openings).replace('{place}', place),
    joinList(street, language),
    ...(bedrooms > 0 ? [joinList(roomsIn[language](details), language)] : []),
    ...(things.length > 0 ? [joinList(things, language)] : []),
    pickPhrase(remarks),
  ].join('\n');
}
