import { whereIn } from '../maps/findPlaces.ts';
import { isOnOffer, markOf, tellingWords } from '../marketWords.ts';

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
  const marked = (names: string) => marks.filter((mark) => mark.startsWith(names));
  const { within = [], spot, others } = whereIn(words.filter((word) => !isOnOffer(word)));

  const kinds = marked('is:');
  const telling = [...anyOf(kinds), ...[marked('rooms:'), within].flat().map(exactly), ...spot.map(beginning)];
  // "شقة دور أرضي" is one home of two kinds.
  const both = kinds.length > 1 ? [kinds.map((mark) => exactly(mark.replace('is:', 'has:'))).join(' & ')] : [];
  const around = others.flatMap((word) => markOf(word) ?? []);
  const wishes = [...anyOf(marked('for:')), ...both, ...[...marked('has:'), ...around].map(exactly)];
  const more = others.filter((word) => !markOf(word));
  if (telling.length === 0) return { telling: wishes, others: more.map(beginning) };
  // Beside a home a number is its size.
  const other = (word: string) => (/^\d+$/.test(word) ? exactly(`${word}م`) : beginning(word));
  return { telling, others: [...wishes, ...more.map(other)] };
}

const exactly = (mark: string) => `'${mark}'`;
const beginning = (word: string) => `'${word}':*`;
const anyOf = (marks: string[]) => (marks.length > 0 ? [`(${marks.map(exactly).join(' | ')})`] : []);
