import { whereIn } from '../maps/findPlaces.ts';
import type { Point } from '../maps/places.ts';
import { isOnOffer, markOf, tellingWords } from '../marketWords.ts';

/** What somebody looks for, in the database's terms. */
export type Question = {
  /** The kind of home, its rooms and its place: they have to fit. */
  telling: string[];
  /** They choose among those homes, the first ones first. */
  others: string[];
};

/** Over a city, what is called as one of its quarters is that one. */
export function questionOf(text: string, near?: Point): Question {
  const words = tellingWords(text);
  const marks = words.flatMap((word) => markOf(word) ?? []);
  const marked = (names: string) => marks.filter((mark) => mark.startsWith(names));
  const {
    within = [],
    spot,
    others,
  } = whereIn(
    words.filter((word) => !isOnOffer(word)),
    near,
  );

  const kinds = marked('is:');
  const telling = [...anyOf(kinds), ...[marked('rooms:'), within, spot].flat().map(exactly)];
  // "شقة دور أرضي" is one home of two kinds.
  const both = kinds.length > 1 ? [kinds.map((mark) => exactly(mark.replace('is:', 'has:'))).join(' & ')] : [];
  const wishes = [...anyOf(marked('for:')), ...both, ...marked('has:').map(exactly)];
  const more = others.map((word) => {
    const mark = markOf(word);
    if (mark) return exactly(mark);
    // Beside a home a number is its size.
    return telling.length > 0 && /^\d+$/.test(word) ? exactly(`${word}م`) : beginning(word);
  });
  return telling.length > 0 ? { telling, others: [...wishes, ...more] } : { telling: wishes, others: more };
}

const exactly = (mark: string) => `'${mark}'`;
const beginning = (word: string) => `'${word}':*`;
const anyOf = (marks: string[]) => (marks.length > 0 ? [`(${marks.map(exactly).join(' | ')})`] : []);
