import type { SearchParameters } from '#wire/search.ts';
import type { Attributes } from '../../models/Attributes.ts';

/** What the choices of the filter screen ask of the search. Of the conditions that are optional, any one is enough. */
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

/** People also type "12." and ".5". Empty without a digit. */
function bound(typed: string): string {
  return /\d/.test(typed) ? typed.trim().replace(/^\./, '0.').replace(/\.$/, '') : '';
}

/** Who types the higher number first means the same. */
const inOrder = (from: string, to: string) => (from && to && Number(from) > Number(to) ? [to, from] : [from, to]);

function answersOf({ parameterKey: key, values }: Attributes): string[] {
  return values.flatMap(({ en }) => (en === undefined ? [] : [`${key}:${en}`]));
}
