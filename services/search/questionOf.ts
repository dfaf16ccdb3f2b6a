import { whereIn } from '../maps/findPlaces.ts';
import { markOf, tellingWords } from '../marketWords.ts';

/** What somebody looks for, in the database's terms. */
export type Question = {
  /** The kind of home, its rooms and its place: they have to fit. */
  telling: string[];
  /** They choose among those homes, the first ones first. */
  others: string[];
};

export function questionOf(text: string): Question {
  const words = tellingWords(text);
  const marks = words.flatMap((word) => markOf(word) ?? []);
  const marked = (names: string) => marks.filter((mark) => mark.startsWith(`${names}:`));
  const { within = [], spot, others } = whereIn(words.filter((word) => !markOf(word)));

  const kinds = marked('is');
  const home = [...anyOf(kinds), ...[marked('rooms'), within].flat().map(exactly), ...spot.map(beginning)];
  // "شقة دور أرضي" is one home of two kinds.
  const both = kinds.length > 1 ? [kinds.map((mark) => exactly(mark.replace('is:', 'has:'))).join(' & ')] : [];
  const wishes = [...anyOf(marked('for')), ...both, ...marked('has').map(exactly)];
  // Beside a home a number is its size.
  const other = (word: string) => (home.length > 0 && /^\d+$/.test(word) ? exactly(`${word}م`) : beginning(word));
  const more = others.map(other);
  return home.length > 0 ? { telling: home, others: [...wishes, ...more] } : { telling: wishes, others: more };
}

const exactly = (mark: string) => `'${mark}'`;
const beginning = (word: string) => `'${word}':*`;
const anyOf = (marks: string[]) => (marks.length > 0 ? [`(${marks.map(exactly).join(' | ')})`] : []);
