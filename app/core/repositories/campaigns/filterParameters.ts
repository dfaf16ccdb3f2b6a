import type { SearchParameters } from '#wire/search.ts';
import type { Attributes } from '../../models/Attributes.ts';

/** Converts the filter screen's choices to search parameters. At least one of the optional conditions must match. */
export function filterParameters(attributes: Attributes[]): SearchParameters {
  const named = attributes.filter(({ parameterKey }) => parameterKey);
  const required = named.filter(({ isRequiredInSearch, showInSearch }) => isRequiredInSearch && showInSearch);
  const ranges = required.filter(({ fromToTextfield }) => fromToTextfield);
  const choices = required.filter(({ fromToTextfield }) => !fromToTextfield);
  const optional = named.filter(
    ({ isRequiredInSearch, fromToTextfield, values }) => !isRequiredInSearch && !fromToTextfield && values.length === 1,
  );
  return {
    facetFilters: [...choices.map(answersOf), optional.flatMap(answersOf)].filter((answers) => answers.length > 0),
    numericFilters: ranges.flatMap(({ parameterKey: key, searchFrom, searchTo }) => {
      const [from, to] = inOrder(bound(searchFrom), bound(searchTo));
      return [...(from ? [`${key} >= ${from}`] : []), ...(to ? [`${key} <= ${to}`] : [])];
    }),
  };
}

/** Normalizes typed numbers such as "12." and ".5". Returns an empty string if there is no digit. */
function bound(typed: string): string {
  return /\d/.test(typed) ? typed.trim().replace(/^\./, '0.').replace(/\.$/, '') : '';
}

/** Swaps the bounds if the user entered the higher one first. */
const inOrder = (from: string, to: string) => (from && to && Number(from) > Number(to) ? [to, from] : [from, to]);

function answersOf({ parameterKey: key, values }: Attributes): string[] {
  return values.flatMap(({ en }) => (en === undefined ? [] : [`${key}:${en}`]));
}
