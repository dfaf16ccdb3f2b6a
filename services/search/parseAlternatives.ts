// Splits a text into the alternatives that it names. "A furnished flat or a villa" has two, "a villa with a pool or a
// garden" has one.
//
// 1. Split the text at each "or". A part without another kind of property belongs to the alternative before it.
// 2. Parse each alternative by itself: its kind, its numbers and its features.
// 3. Find out which numbers and features also apply to other alternatives (`only`). In "a flat under 50k or a villa",
//    the price applies to both.

import { or, typedWords, wordsAfter } from '../correctedKeywordsOf.ts';
import { isSide, kindMarks, kindsAlike, markOf, marksOf, meaningOf } from '../marketWords.ts';
import { no, without } from '../tokenize.ts';
import { guests } from './amountWords.ts';
import { amountsIn, isSure, limitOf, type Span } from './extractAmounts.ts';

/**
 * Any of the words is enough. `only` has the marks of the kinds that the feature applies to, or is undefined for all
 * kinds.
 */
export type Feature = { anyOf: string[]; only?: string[] | undefined };

/** More than anybody types. Each part is parsed together with those before it, so the cost grows quadratically. */
const mostSides = 12;

export function homesIn(text: string, chosen: string[]) {
  const homes: Home[] = [];
  for (const side of text.split(or, mostSides)) {
    const [last, next] = [homes.at(-1), homeIn(side, chosen)];
    if (!last || isAnother(last, next)) homes.push(next);
    // This part belongs to the alternative before it. In "without a pool or a garden", "or" is replaced by another
    // "without".
    else homes.splice(-1, 1, homeIn(last.text.replace(neither, without) + side, chosen));
  }
  return homes.map((home, n) => {
    // Returns the kinds that a feature or number of this alternative applies to, or undefined for all. It also applies
    // to alternatives without one of their own: in "a flat or a villa with a pool" both have a pool, while in "a
    // furnished flat or a villa with a pool" each has its own feature.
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
      // Features of land do not apply to other kinds: in "a building or commercial land", the building need not be
      // commercial.
      features: home.features.map(
        (anyOf): Feature => ({ anyOf, only: kindsBound(({ features }) => features.length > 0 || home.kind === land) }),
      ),
    };
  });
}

type Home = ReturnType<typeof homeIn>;

function isAnother({ kind: one, parts, text }: Home, { kind: other }: Home): boolean {
  // A kind after "or" may be a part of the kind before it: "a villa with a flat or an annex", "a villa without a pool
  // or an annex". A kind can only have parts that come after it in `kindMarks`.
  const mayBePart = parts.length > 0 || neither.test(text);
  const isPart = mayBePart && kindMarks.indexOf(one ?? '') < kindMarks.indexOf(other ?? '');
  return one !== undefined && other !== undefined && one !== other && !isPart;
}

/** Matches "or" after an unwanted feature, as in "without a pool or". */
const neither = new RegExp(`(?<=${no}\\p{L}+ )\\p{L}+$`, 'u');

/**
 * Whether an English alternative has no article, so that features before "or" apply to it: in "a furnished flat or
 * villa" both are furnished, in "a furnished flat or a villa" only the flat is.
 */
const isShort = ({ text }: Home) => /^ ?[a-z]{3}/.test(text);
/** Whether an alternative has a number of its own for this key. A studio implies its number of rooms. */
const isCounted = ({ kind, amounts }: Home, key: string) =>
  amounts.flat().some((span) => span.key === key) || (key === 'bedrooms' && kind === studio);

function homeIn(text: string, chosen: string[]) {
  const { amounts, rest } = amountsIn(text);
  const sides = rest.split(or).map((words) => typedWords(words));
  const words = sides.flat();
  const marks = words.flatMap((word) => markOf(word) ?? []);
  const { kind, parts } = kindNamed(text, marks, chosen);
  // A word is not a feature if it names the wanted kind itself. The use of a shop is not one either, because many shops
  // do not state it: matching shops are only sorted first.
  const isItself = (mark = '') => (kindMarks.includes(mark) && !parts.includes(mark)) || (kind === shop && isUse(mark));
  // Several numbers of rooms are alternatives: "غرفة وصالة او غرفتين وصالة" (one or two bedrooms and a living room).
  const rooms = amounts.flat().filter(({ key }) => key === 'bedrooms');
  // Only chalets state a number of guests.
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
 * Returns lists of words of which any one is enough, such as "مسبح او حديقة" (pool or garden). Only the words next to
 * "or" are alternatives: in "مفروشة بالنرجس او الياسمين مع مصعد" (furnished, in Al Narjis or Al Yasmin, with a lift)
 * these are the two districts. The lists still include places, which only `whereIn.ts` recognizes.
 */
function alternativesIn(sides: string[][]): string[][] {
  const lists: string[][] = [];
  // Drops the town after a side, so that the sides are next to "or": "شمال الرياض او شرق الرياض" (north Riyadh or east
  // Riyadh).
  const isTownOf = (side = '', word: string) => isSide(side) && !markOf(word);
  for (const [next, ...others] of sides.map((words) => words.filter((word, n) => !isTownOf(words[n - 1], word))))
    if (next) lists.push([...(lists.pop() ?? []), next], ...others.map((word) => [word]));
  return lists;
}

/** Whether a word describes the property, the deal or the advertiser, and not the location. */
export const isFeature = (word: string) => ['has', 'no', 'by', 'is', 'for'].includes(meaningOf(word) ?? '');

/** Finds the wanted kind of property, and other kinds that it should have or lie in (`parts`). */
function kindNamed(text: string, marks: string[], chosen: string[]) {
  const named = marks.flatMap((mark) => (isUse(mark) ? shop : kindMarks.includes(mark) ? mark : []));
  // A building that is not named first is where the property lies: "شقة للإيجار، عمارة جديدة" (flat for rent, new
  // building).
  const beside = [...besideIn(text).map(markOf), named[0] !== building && building];
  const found = kindMarks.find((mark) => named.includes(mark) && !beside.includes(mark));
  // If a category was chosen before, an annex or a room is a part of such a property, and "housing" adds nothing.
  const isPart =
    chosen.length > 0 && (found === annex || found === housing || (found === studio && /غرف|room/.test(text)));
  const kind = isPart ? undefined : found;
  // These need no condition: every building has flats, and every flat is in a building.
  const isPlain = (mark: string) =>
    mark === building || mark === housing || (kind === building && kindsAlike.flats.includes(mark));
  return { kind, parts: named.filter((mark) => mark !== kind && !isPlain(mark)) };
}

/** Limits the possible meanings of a number to those that make sense for the kind of property. */
function amountMeant(spans: Span[], kind: string | undefined, marks: string[]): Span[] {
  // Chalets are rented by the night, so "شاليه تحت 800" (chalet under 800) means 800, while "فيلا تحت 800" (villa under
  // 800) means 800,000.
  const isByNight = kind !== undefined && kindsAlike.retreats.includes(kind) && !marks.includes(sale);
  if (isByNight && isSure(spans)) return spans.slice(0, 1);
  // For land, the number is an area: "أرض 600" is a plot of 600 m², and not one for 600,000.
  if (kind !== land) return spans;
  const areas = spans.filter((span) => span.key === 'area' && limitOf(span) < 10_000);
  if (areas.length > 0) return areas;
  // The same for a limit: "أرض تحت 400" (land under 400).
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
/**
 * Whether only a floor was named, as in "دور ارضي" (ground floor). Any home there matches, and whole storeys come
 * first.
 */
export const isStorey = ({ kinds, marks }: { kinds: string[]; marks: string[] }) =>
  kinds.includes(housing) && marks.some((mark) => floors.includes(mark));

/**
 * Words after "with", "in" and "and" are parts or surroundings of the wanted kind: "شقة في عمارة" (flat in a building)
 * is a flat, "دور بفيلا" (storey in a villa) a storey, and "مسبح وملحق" (pool and annex) any property with both. "ودي
 * بشقة" (I would like a flat) and "move-in ready flat" are exceptions.
 */
const besideIn = wordsAfter(/(?<!\p{L}|ودي |move[ -])(?:(?:(?<!^)في|مع|in|with)(?!\p{L})|[وب](?=\p{L}{3}))/iu);
