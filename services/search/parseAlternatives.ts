// Splits a text into the alternatives that it names. "A furnished flat or a villa" has two, "a villa with a pool or a
// garden" has one.
//
// 1. Split the text at each "or". A part that names no other kind of property belongs to the alternative before it.
// 2. Parse each alternative by itself (`parseProperty.ts`).
// 3. Find out which numbers and features also apply to other alternatives:
//
//        a flat or a villa with a pool              both have a pool
//        a furnished flat or a villa with a pool    each has its own feature
//        a furnished flat or a villa                only the flat is furnished
//        a furnished flat or villa                  both are furnished, because "villa" has no article
//        a flat under 50k or a villa                a price applies to both

import { kindTags } from '../words/marketWords.ts';
import { negationPattern, negationPrefix, orBoundary } from '../words/tokenize.ts';
import type { NumberRange } from './extractAmounts.ts';
import { type ParsedProperty, parseProperty } from './parseProperty.ts';
import { land, studio } from './tags.ts';

export type Feature = {
  /** Alternatives, such as "pool" and "garden" for "a pool or a garden". */
  anyOf: string[];
  /** Tags of the kinds of property that need the feature. Undefined for all kinds. */
  appliesToKinds?: string[] | undefined;
};

export function parseAlternatives(text: string, hasCategory: boolean) {
  const alternatives = splitAlternatives(text, hasCategory);
  return alternatives.map((owner, position) => {
    const mayShare = (other: ParsedProperty) => alternatives.indexOf(other) < position || hasNoArticle(other);
    /**
     * Returns `appliesToKinds` for a number or feature of `owner`: the kinds of `owner`, and those of every alternative
     * for which `isShared` returns true. If no alternative is left out, returns undefined, which means "all kinds".
     */
    const kindsSharing = (isShared: (other: ParsedProperty) => boolean) => {
      const sharing = alternatives.filter((other) => other === owner || isShared(other));
      return sharing.length < alternatives.length ? sharing.flatMap(({ kinds }) => kinds) : undefined;
    };
    const withKinds = (range: NumberRange): NumberRange => ({
      ...range,
      appliesToKinds: kindsSharing(
        (other) => !hasNumber(other, range.key) && (range.key === 'price' || mayShare(other)),
      ),
    });
    // Features of land do not apply to other kinds: in "a building or commercial land", the building need not be
    // commercial.
    const isFeatureShared = (other: ParsedProperty) =>
      owner.kind !== land && other.features.length === 0 && mayShare(other);
    return {
      ...owner,
      amounts: owner.amounts.map((ranges) => ranges.map(withKinds)),
      features: owner.features.map((anyOf): Feature => ({ anyOf, appliesToKinds: kindsSharing(isFeatureShared) })),
    };
  });
}

/** More than anybody types. Each part is parsed together with those before it, so the cost grows quadratically. */
const maxParts = 12;

function splitAlternatives(text: string, hasCategory: boolean): ParsedProperty[] {
  const alternatives: ParsedProperty[] = [];
  for (const part of text.split(orBoundary, maxParts)) {
    const next = parseProperty(part, hasCategory);
    const last = alternatives.at(-1);
    if (!last || isNewAlternative(last, next)) {
      alternatives.push(next);
    } else {
      // In "without a pool or a garden", "or" is replaced by another "without".
      const textBefore = last.text.replace(orAfterNegation, negationPrefix);
      alternatives[alternatives.length - 1] = parseProperty(textBefore + part, hasCategory);
    }
  }
  return alternatives;
}

/** Whether the text after an "or" names another kind of property, and not a part or feature of the one before. */
function isNewAlternative(last: ParsedProperty, next: ParsedProperty): boolean {
  if (!last.kind || !next.kind || last.kind === next.kind) return false;
  // In "a villa with a flat or an annex" and "a villa without a pool or an annex", the annex is a part of the villa. A
  // kind can only be a part of kinds that come before it in `kindTags`.
  const mayNamePart = last.relatedKinds.length > 0 || orAfterNegation.test(last.text);
  const isPart = mayNamePart && kindTags.indexOf(last.kind) < kindTags.indexOf(next.kind);
  return !isPart;
}

/**
 * Matches the "or" at the end of a text such as "a villa without a pool or". The pattern accepts any last word, because
 * it is only used for texts that end with an "or".
 */
const orAfterNegation = new RegExp(`(?<=${negationPattern}\\p{L}+ )\\p{L}+$`, 'u');

/** Whether an English alternative has no article, such as "villa" in "a furnished flat or villa". */
const hasNoArticle = ({ text }: ParsedProperty) => /^ ?[a-z]{3}/.test(text);

/** Whether an alternative has its own number for this key. A studio implies its number of rooms. */
const hasNumber = ({ kind, amounts }: ParsedProperty, key: string) =>
  amounts.flat().some((range) => range.key === key) || (key === 'bedrooms' && kind === studio);
