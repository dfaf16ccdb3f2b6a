import type { SearchParameters } from '#wire/search.ts';
import type { Attributes } from '../../models/Attributes.ts';

/**
 * Converts the filter screen's choices to search parameters. A result must match all required choices and at least one
 * of the optional ones.
 */
export function filterParameters(attributes: Attributes[]): SearchParameters {
  const keyedAttributes = attributes.filter(({ parameterKey }) => parameterKey);
  const required = keyedAttributes.filter(({ isRequiredInSearch, showInSearch }) => isRequiredInSearch && showInSearch);
  const ranges = required.filter(({ fromToTextfield }) => fromToTextfield);
  const choices = required.filter(({ fromToTextfield }) => !fromToTextfield);
  const optional = keyedAttributes.filter(
    ({ isRequiredInSearch, fromToTextfield, values }) => !isRequiredInSearch && !fromToTextfield && values.length === 1,
  );
  return {
    facetFilters: [...choices.map(facetFiltersOf), optional.flatMap(facetFiltersOf)].filter(
      (answers) => answers.length > 0,
    ),
    numericFilters: ranges.flatMap(({ parameterKey: key, searchFrom, searchTo }) => {
      const [from, to] = sortBounds(normalizeNumber(searchFrom), normalizeNumber(searchTo));
      return [...(from ? [`${key} >= ${from}`] : []), ...(to ? [`${key} <= ${to}`] : [])];
    }),
  };
}

/** Normalizes typed numbers such as "12." and ".5". Returns an empty string if there is no digit. */
function normalizeNumber(typed: string): string {
  return /\d/.test(typed) ? typed.trim().replace(/^\./, '0.').replace(/\.$/, '') : '';
}

/** Swaps the bounds if the user entered the higher one first. */
const sortBounds = (from: string, to: string) => (from && to && Number(from) > Number(to) ? [to, from] : [from, to]);

function facetFiltersOf({ parameterKey: key, values }: Attributes): string[] {
  return values.flatMap(({ en }) => (en === undefined ? [] : [`${key}:${en}`]));
}
