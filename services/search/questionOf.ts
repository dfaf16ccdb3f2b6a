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
import { languages, nameOf, type Point } from '../maps/places.ts';
import { isOnOffer, markOf, marksOf, meaningOf, placeMark, tellingWords } from '../marketWords.ts';
import { typedWords } from '../typedWords.ts';
import type { Coordinates } from './area.ts';

/** What somebody looks for, in the database's terms. */
export type Question = {
  must: string[];
  wishes: string[];
  /** From the narrowest to the widest: the first that has such a home counts. */
  places: Whereabouts[];
};
type Whereabouts = { marks: string[]; around?: Coordinates };

const anywhere: Whereabouts = { marks: [] };

export function questionOf(text: string, near?: Point): Question {
  const words = typedWords(text);
  const marks = words.flatMap((word) => markOf(word) ?? []);
  const marked = (...meanings: string[]) => marks.filter((mark) => meanings.includes(meaningOf(mark)));
  const { places, others } = whereIn(
    words.filter((word) => !isOnOffer(word)),
    near,
  );

  // A flat with a room for the maid is a flat.
  const homes = marked('is').filter((mark) => !marksOf('room').includes(mark));
  const kinds = homes.length > 0 ? homes : marked('is');
  const isName = marks.length === 0 || others.some((word) => !markOf(word));
  if (kinds.length === 0 && isName) return { must: words.map(beginning), wishes: [], places: [anywhere] };

  const periods = marked('each');
  const must = [...anyOf(kinds), ...anyOf([...marked('for'), ...(periods.length > 0 ? marksOf('rent') : [])])];
  const wishes = [
    ...marked('rooms').map(exactly),
    // "شقة دور أرضي" is one home of two kinds.
    ...(kinds.length > 1 ? [kinds.map((mark) => exactly(mark.replace('is:', 'has:'))).join(' & ')] : []),
    ...[...periods, ...marked('has')].map(exactly),
    ...others.map(wishOf),
  ];
  // Whoever sends no place, as older apps do, would not tell people that a wish has dropped out.
  if (kinds.length > 0 && near) return { must, wishes, places };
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
  if (!place) return { places: [anywhere], others };
  const { spot, district, city, region, center } = place;
  const inCity = { marks: [exactly(placeMark('city', city.name_ar))] };
  const around = { marks: [], around: { latitude: center[0], longitude: center[1] } };
  // Nobody lives in an airport.
  const isLandmark = words.some((word) => meaningOf(markOf(word)) === 'near' && !others.includes(word));
  if (spot || isLandmark) return { places: [around, inCity], others };
  if (district) {
    const quarters = places.flatMap(({ district, city }) =>
      district ? placeMark('district', district.name_ar, city.name_ar) : [],
    );
    return { places: [{ marks: anyOf(quarters) }, around, inCity], others };
  }
  const isCity = languages.some((language) =>
    tellingWords(nameOf(city, language)).every((word) => words.includes(word)),
  );
  return { places: [isCity ? inCity : { marks: [exactly(placeMark('region', region.name_ar))] }], others };
}

const exactly = (mark: string) => `'${mark}'`;
const beginning = (word: string) => `'${word}':*`;
const anyOf = (marks: string[]) => (marks.length > 0 ? [`(${marks.map(exactly).join(' | ')})`] : []);
