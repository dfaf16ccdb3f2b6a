// How a typed text becomes a question:
//
// 1. The words of its first 300 characters are put into one spelling, and each becomes one that is known: "وصالة",
//    "apartmnt" (`wordsOf.ts`, `typedWords.ts`).
// 2. Small words drop out, and others stand for what they mean: "villas" for the mark "is:فيلا" (`marketWords.ts`).
// 3. What tells neither what a home is nor what it has may name a place (`findPlaces.ts`).
// 4. Kind, rent or sale, and place have to fit. All else is a wish, the first ones the dearest: if no home there fulfils
//    it, it drops out, and people are told so.
// 5. A quarter without such a home gives way to what lies around it, and that to its city.
// 6. Without a kind of home nothing drops out or gives way, and a text with an unknown word is taken as it stands: it may
//    be an advertiser's name.
//
// The index holds the same marks of each home (`indexes.ts`, `wordsIn.ts`).

import { placesIn } from '../maps/findPlaces.ts';
import type { Point } from '../maps/places.ts';
import { isOnOffer, kindMarks, markOf, marksOf, meaningOf, placeMark } from '../marketWords.ts';
import { typedWords } from '../typedWords.ts';
import type { Coordinates } from './area.ts';

/** What somebody looks for, in the database's terms. */
export type Question = {
  must: string[];
  wishes: string[];
  /** From the narrowest to the widest: the first that has such a home counts. */
  places: Whereabouts[];
};
type Whereabouts = { marks?: string[]; around?: Coordinates };

export function questionOf(text: string, near?: Point): Question {
  const words = typedWords(text);
  const marks = words.flatMap((word) => markOf(word) ?? []);
  const marked = (meaning: string) => marks.filter((mark) => mark.startsWith(`${meaning}:`));
  const { places, others } = whereIn(
    words.filter((word) => !isOnOffer(word)),
    near,
  );

  const [kind, ...parts] = kindMarks.filter((mark) => marks.includes(mark));
  const isName = marks.length === 0 || !others.every(markOf);
  if (!kind && isName) return { must: words.map(beginning), wishes: [], places: [{}] };

  const periods = marked('each');
  const must = [
    ...anyOf(kind ? [kind] : []),
    ...anyOf([...marked('for'), ...(periods.length > 0 ? marksOf('rent') : [])]),
  ];
  const wishes = [
    ...[...marked('rooms'), ...periods, ...marked('has')].map(exactly),
    // Every home has a room.
    ...parts.flatMap((mark) => (marksOf('room').includes(mark) ? [] : exactly(mark.replace('is:', 'has:')))),
    ...others.map(wishOf),
  ];
  // Whoever sends no place, as older apps do, would not tell people that a wish has dropped out.
  if (kind && near) return { must, wishes, places };
  return { must: [...must, ...wishes], wishes: [], places: places.slice(0, 1) };
}

function wishOf(word: string): string {
  const mark = markOf(word);
  if (mark) return exactly(mark);
  // Beside a home a number is its size.
  return /^\d+$/.test(word) ? exactly(`${word}م`) : beginning(word);
}

/** Over a city, what is called as one of its quarters is that one. */
function whereIn(words: string[], near?: Point): { places: Whereabouts[]; others: string[] } {
  const { places, others } = placesIn(words, near);
  const [place] = places;
  if (!place) return { places: [{}], others };
  const { spot, district, city, region, isRegion, center } = place;
  if (isRegion) return { places: [{ marks: anyOf([placeMark('region', region.name_ar)]) }], others };
  // A town without districts is stored as one, and its region as the city.
  const asDistrict = exactly(placeMark('in', region.name_ar, city.name_ar));
  const inCity = { marks: [`(${beginning(placeMark('in', city.name_ar, ''))} | ${asDistrict})`] };
  const around = { around: { latitude: center[0], longitude: center[1] } };
  // Nobody lives in an airport.
  const isLandmark = spot || words.some((word) => meaningOf(word) === 'near' && !others.includes(word));
  if (isLandmark) return { places: [around, inCity], others };
  const quarters = places.flatMap(({ district, city }) =>
    district ? placeMark('in', city.name_ar, district.name_ar) : [],
  );
  return { places: district ? [{ marks: anyOf(quarters) }, around, inCity] : [inCity], others };
}

const exactly = (mark: string) => `'${mark}'`;
const beginning = (word: string) => `'${word}':*`;
const anyOf = (marks: string[]) => (marks.length > 0 ? [`(${marks.map(exactly).join(' | ')})`] : []);
