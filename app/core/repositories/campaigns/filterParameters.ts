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
    numericFilters: ranges.flatMap(({ parameterKey: key, searchFrom, searchTo }) => [
      ...(searchFrom.trim() ? [`${key} >= ${searchFrom.trim()}`] : []),
      ...(searchTo.trim() ? [`${key} <= ${searchTo.trim()}`] : []),
    ]),
  };
}

function answersOf({ parameterKey: key, values }: Attributes): string[] {
  return values.flatMap(({ en }) => (en === undefined ? [] : [`${key}:${en}`]));
}
