// The homes that somebody would take. "A furnished flat or a villa" are two, and "a villa with a pool or a garden" is one.
//
// 1. The text is cut at each "or". What names no other kind of home than the part before it is joined to that again.
// 2. Each home is read by itself: its kind, its numbers, and what it shall have.
// 3. What is said of one home may count for others, too: the price of a flat also for the villa behind it (`only`).

import { isSide, kindMarks, kindsAlike, markOf, marksOf, meaningOf } from '../marketWords.ts';
import { or, typedWords, wordsAfter } from '../typedWords.ts';
import { no, without } from '../wordsOf.ts';
import { amountsIn, isSure, limitOf, type Span } from './amountsIn.ts';
import { guests } from './amountWords.ts';

/** Any of these words is enough. Of other kinds of homes than these nobody asks it. */
export type Feature = { anyOf: string[]; only?: string[] | undefined };

/** Nobody names as many, and each takes longer to read than the one before. */
const mostSides = 12;

export function homesIn(text: string, chosen: string[]) {
  const homes: Home[] = [];
  for (const side of text.split(or, mostSides)) {
    const [last, next] = [homes.at(-1), homeIn(side, chosen)];
    if (!last || isAnother(last, next)) homes.push(next);
    // "Without a pool or a garden" has neither.
    else homes.splice(-1, 1, homeIn(last.text.replace(neither, without) + side, chosen));
  }
  return homes.map((home, n) => {
    // "A flat or a villa with a pool": both have one. "A furnished flat or a villa with a pool": each has its own.
    const kindsBound = (hasItsOwn: (other: Home) => boolean, isForAll = false) => {
      const counts = (other: Home, at: number) => !hasItsOwn(other) && (at < n || isForAll || isShort(other));
      const bound = homes.filter((other, at) => at === n || counts(other, at));
      return bound.length < homes.length ? bound.flatMap(({ kinds }) => kinds) : undefined;
    };
    return {
      ...home,
      amounts: home.amounts.map((spans) =>
        spans.map(
          (span): Span => ({ ...span, only: kindsBound((other) => isCounted(other, span.key), span.key === 'price') }),
        ),
      ),
      // "A building or commercial land" is any building.
      features: home.features.map(
        (anyOf): Feature => ({ anyOf, only: kindsBound(({ features }) => features.length > 0 || home.kind === land) }),
      ),
    };
  });
}

type Home = ReturnType<typeof homeIn>;

function isAnother({ kind: one, parts, text }: Home, { kind: other }: Home): boolean {
  // "Villa with a flat or an annex" is a villa, and so is one "without a pool or an annex".
  const mayBePart = parts.length > 0 || neither.test(text);
  const isPart = mayBePart && kindMarks.indexOf(one ?? '') < kindMarks.indexOf(other ?? '');
  return one !== undefined && other !== undefined && one !== other && !isPart;
}

/** The "or" behind what is not wanted. */
const neither = new RegExp(`(?<=${no}\\p{L}+ )\\p{L}+$`, 'u');

/** "A furnished flat or villa", while of "a furnished flat or a villa" any villa will do. */
const isShort = ({ text }: Home) => /^ ?[a-z]{3}/.test(text);
/** Nobody counts the rooms of a studio. */
const isCounted = ({ kind, amounts }: Home, key: string) =>
  amounts.flat().some((span) => span.key === key) || (key === 'bedrooms' && kind === studio);

function homeIn(text: string, chosen: string[]) {
  const { amounts, rest } = amountsIn(text);
  const sides = rest.split(or).map((words) => typedWords(words));
  const words = sides.flat();
  const marks = words.flatMap((word) => markOf(word) ?? []);
  const { kind, parts } = kindNamed(text, marks, chosen);
  // Many shops name no use. Those for a restaurant only come first.
  const isItself = (mark = '') => (kindMarks.includes(mark) && !parts.includes(mark)) || (kind === shop && isUse(mark));
  // "غرفة وصالة او غرفتين وصالة"
  const rooms = amounts.flat().filter(({ key }) => key === 'bedrooms');
  // Only chalets say for how many people they are.
  const others = amounts
    .filter(([span]) => span?.key !== 'bedrooms' && (span?.key !== guests || kind === chalet))
    .map((spans) => amountMeant(spans, kind, marks));
  const isFloor = chosen.length === 0 && marks.some((mark) => floors.includes(mark));
  return {
    text,
    words,
    kind,
    parts,
    kinds: kind ? [kind] : isFloor ? [housing] : [],
    amounts: rooms.length > 0 ? [rooms, ...others] : others,
    features: alternativesIn(sides).filter((list) => !list.some((word) => isItself(markOf(word)))),
  };
}

/**
 * Of each list one is enough: "مسبح او حديقة". Only what stands beside "or" is joined: "مفروشة بالنرجس او الياسمين مع مصعد". They hold
 * places, too, for only the map knows them.
 */
function alternativesIn(sides: string[][]): string[][] {
  const lists: string[][] = [];
  // "شمال الرياض او شرق الرياض"
  const isTownOf = (side = '', word: string) => isSide(side) && !markOf(word);
  for (const [next, ...others] of sides.map((words) => words.filter((word, n) => !isTownOf(words[n - 1], word))))
    if (next) lists.push([...(lists.pop() ?? []), next], ...others.map((word) => [word]));
  return lists;
}

/** What a home has or has not, or who offers it. */
export const isFeature = (word: string) => ['has', 'no', 'by', 'is', 'for'].includes(meaningOf(word) ?? '');

/** What somebody looks for, and what that shall have or lie in. */
function kindNamed(text: string, marks: string[], chosen: string[]) {
  const named = marks.flatMap((mark) => (isUse(mark) ? shop : kindMarks.includes(mark) ? mark : []));
  // "شقة للإيجار، عمارة جديدة" lies in one.
  const beside = [...besideIn(text).map(markOf), named[0] !== building && building];
  const found = kindMarks.find((mark) => named.includes(mark) && !beside.includes(mark));
  // After villas an annex or a room is a part of them, and all are housing.
  const isPart =
    chosen.length > 0 && (found === annex || found === housing || (found === studio && /غرف|room/.test(text)));
  const kind = isPart ? undefined : found;
  // Each building has flats, and each flat lies in one.
  const isPlain = (mark: string) =>
    mark === building || mark === housing || (kind === building && kindsAlike.flats.includes(mark));
  return { kind, parts: named.filter((mark) => mark !== kind && !isPlain(mark)) };
}

/** Of what a number can say, what it does of such a home. */
function amountMeant(spans: Span[], kind: string | undefined, marks: string[]): Span[] {
  // "شاليه تحت 800" is a price for a night, and "فيلا تحت 800" one in thousands.
  const isByNight = kind !== undefined && kindsAlike.retreats.includes(kind) && !marks.includes(sale);
  if (isByNight && isSure(spans)) return spans.slice(0, 1);
  // "أرض 600" is so large, and costs no 600,000.
  if (kind !== land) return spans;
  const areas = spans.filter((span) => span.key === 'area' && limitOf(span) < 10_000);
  if (areas.length > 0) return areas;
  // "أرض تحت 400"
  const [limit, ...others] = spans;
  return limit && !limit.isAbout && others.length > 0 ? [{ ...limit, key: 'area' }] : spans;
}

export const [rent = '', sale = '', land = ''] = marksOf('rent sale land');
export const [storey = ''] = marksOf('storey');
const [annex = '', studio = ''] = marksOf('annex studio');
const [building = '', housing = ''] = marksOf('building housing');
const [shop = '', chalet = ''] = marksOf('shop chalet');
const uses = marksOf('restaurant grocery');
export const isUse = (mark: string) => uses.includes(mark);
const floors = marksOf('ground upper');
/** "دور ارضي" is any home there, and best a whole storey. */
export const isStorey = ({ kinds, marks }: { kinds: string[]; marks: string[] }) =>
  kinds.includes(housing) && marks.some((mark) => floors.includes(mark));

/**
 * "شقة في عمارة" is a flat, "دور بفيلا" a storey, and "مسبح وملحق" anything that has both. "ودي بشقة" and "move-in ready flat"
 * are just flats.
 */
const besideIn = wordsAfter(/(?<!\p{L}|ودي |move[ -])(?:(?:(?<!^)في|مع|in|with)(?!\p{L})|[وب](?=\p{L}{3}))/iu);
