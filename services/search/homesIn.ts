// The homes that somebody would take. "A furnished flat or a villa" are two, and "a villa with a pool or a garden" is one.

import { isSide, kindMarks, kindsAlike, markOf, marksOf, meaningOf } from '../marketWords.ts';
import { or, typedWords, wordsAfter } from '../typedWords.ts';
import { amountsIn, isSure, limitOf, type Span } from './amountsIn.ts';

export function homesIn(text: string, chosen: string[]) {
  const homes: Home[] = [];
  for (const side of text.split(or)) {
    const [last, next] = [homes.at(-1), homeIn(side, chosen)];
    if (!last || isAnother(last, next)) homes.push(next);
    else homes.splice(-1, 1, homeIn(`${last.text}او${side}`, chosen));
  }
  return homes.map((home) => ({
    ...home,
    amounts: home.amounts.map((spans) =>
      spans.map(
        (span): Span => ({ ...span, only: boundBy(home, homes, (other) => isCounted(other, span.key), span.key) }),
      ),
    ),
    features: home.features.map((anyOf) => ({ anyOf, only: boundBy(home, homes, hasFeature) })),
  }));
}

/**
 * The kinds of those for which it counts, too, what is said of one of them: those before it, as in "a flat or a villa with a pool",
 * unless they have something like it themselves. A price also counts for those behind it.
 */
function boundBy(home: Home, homes: Home[], hasItsOwn: (other: Home) => boolean, key?: string): string[] | undefined {
  const isBehind = (other: Home) => homes.indexOf(other) > homes.indexOf(home);
  const isBound = (other: Home) => !hasItsOwn(other) && (!isBehind(other) || key === 'price' || isShort(other));
  const bound = homes.filter((other) => other === home || isBound(other));
  return bound.length < homes.length ? bound.flatMap(({ kinds }) => kinds) : undefined;
}

/** Any of these words is enough. Of other kinds of homes than these nobody asks it. */
export type Feature = { anyOf: string[]; only?: string[] | undefined };

type Home = ReturnType<typeof homeIn>;

/** "A furnished flat or villa", while of "a furnished flat or a villa" any villa will do. */
const isShort = ({ text }: Home) => /^ ?[a-z]{3}/.test(text);
/** Nobody counts the rooms of a studio. */
const isCounted = ({ kinds, amounts }: Home, key: string) =>
  amounts.flat().some((span) => span.key === key) || (key === 'bedrooms' && kinds.includes(studio));
const hasFeature = ({ features }: Home) => features.length > 0;

function isAnother({ text, kinds: [kind = ''] }: Home, next: Home): boolean {
  // "Villa with a flat or an annex" is a villa, and "a flat or the ground floor" a flat.
  const isPart = wordsAfter(/(?<!\p{L})(?:مع|with)(?= (?:an? )?\p{L}+ ?$)/u)(text).some(isKind);
  const isVague = next.kinds.includes(housing) && kindsAlike.flats.includes(kind);
  return kind !== '' && next.kinds.length > 0 && !isPart && !isVague;
}

function homeIn(text: string, chosen: string[]) {
  const { amounts, rest } = amountsIn(text);
  // "غرفة وصالة او غرفتين وصالة"
  const rooms = amounts.filter(([span]) => span?.key === 'bedrooms');
  const sides = rest.split(or).map((words) => typedWords(words));
  const words = sides.flat();
  const marks = words.flatMap((word) => markOf(word) ?? []);
  const { kinds, parts } = kindsNamed(text, marks, chosen);
  const isItself = (word: string) => isKind(word) && !parts.includes(markOf(word) ?? '');
  // Many shops name no use. Those for a restaurant only come first.
  const isKnown = (word: string) => isItself(word) || (kinds[0] === shop && isUse(markOf(word) ?? ''));
  return {
    text,
    words,
    kinds,
    amounts: amounts
      .filter((spans) => !rooms.slice(1).includes(spans))
      .map((spans) => (spans === rooms[0] ? rooms.flat() : amountMeant(spans, kinds[0], marks))),
    features: alternativesIn(sides).filter((list) => !list.some(isKnown)),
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
  for (const [next, ...others] of sides.map((words) =>
    words.filter((word, n) => !isDeal(word) && !isTownOf(words[n - 1], word)),
  ))
    if (next) lists.push([...(lists.pop() ?? []), next], ...others.map((word) => [word]));
  return lists;
}

const isKind = (word: string) => meaningOf(word) === 'is';
const isDeal = (word: string) => ['for', 'each'].includes(meaningOf(word) ?? '');
/** What a home has or has not, or who offers it. */
export const isFeature = (word: string) => ['has', 'no', 'by', 'is'].includes(meaningOf(word) ?? '');

/** What somebody looks for, and what that shall have or lie in. */
function kindsNamed(text: string, marks: string[], chosen: string[]) {
  const named = marks.flatMap((mark) => kindsWith[mark] ?? (mark.startsWith('is:') ? mark : []));
  // "شقة للإيجار، عمارة جديدة" lies in one.
  const isInside = named.indexOf(building) > 0;
  const beside = [...besideIn(text).map(markOf), isInside && building];
  const [kind] = kindMarks.filter((mark) => named.includes(mark) && !beside.includes(mark));
  // After villas an annex or a room is a part of them, and all are housing.
  const isPart = kind === annex || kind === housing || (kind === studio && /غرف|room/.test(text));
  const kinds = !kind || (isPart && chosen.length > 0) ? [] : [kind];
  // Each building has flats, and each flat lies in one.
  const isPlain = (mark: string) =>
    mark === building || mark === housing || (kind === building && kindsAlike.flats.includes(mark));
  return { kinds, parts: named.filter((mark) => !kinds.includes(mark) && !isPlain(mark)) };
}

/** Of what a number can say, what it does of such a home. */
function amountMeant(spans: Span[], kind: string | undefined, marks: string[]): Span[] {
  // "شاليه تحت 800" is a price for a night, and "فيلا تحت 800" one in thousands.
  const isByNight = kind !== undefined && kindsAlike.retreats.includes(kind) && !marks.includes(sale);
  if (isByNight && isSure(spans)) return spans.slice(0, 1);
  if (kind !== land) return spans;
  // "أرض 600" is so large, and costs no 600,000.
  const areas = spans.filter((span) => span.key === 'area' && limitOf(span) < 10_000);
  if (areas.length > 0) return areas;
  // "أرض تحت 400"
  const [limit, ...others] = spans;
  return limit && !limit.isAbout && others.length > 0 ? [{ ...limit, key: 'area' }] : spans;
}

export const [rent = '', sale = '', land = ''] = marksOf('rent sale land');
const [annex = '', studio = ''] = marksOf('annex studio');
const [building = '', housing = ''] = marksOf('building housing');
const [shop = ''] = marksOf('shop');
const uses = marksOf('restaurant grocery');
export const isUse = (mark: string) => uses.includes(mark);
/** What is so is such a home, if no other is named: "the ground floor", "a restaurant". */
const kindsWith: Record<string, string> = Object.fromEntries([
  ...marksOf('ground upper').map((mark) => [mark, housing]),
  ...uses.map((mark) => [mark, shop]),
]);

/**
 * "شقة في عمارة" is a flat, "دور بفيلا" a storey, and "مسبح وملحق" anything that has both. "ودي بشقة" and "move-in ready flat"
 * are just flats.
 */
const besideIn = wordsAfter(
  /(?<!\p{L}|ودي |move[ -])(?:(?:(?<!^|شو |هل )في|مع|نضام|in|with)(?!\p{L})|[وب](?=\p{L}{3}))/iu,
);
