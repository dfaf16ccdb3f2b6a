import { shortDate } from '#core/localization/dates.ts';
import { decimalNumber } from '#core/localization/numbers.ts';
import { tr } from '#core/localization/tr.ts';
import type { Attributes } from '#core/models/Attributes.ts';

/**
 * Describes the filters, for example "Price: up to 40,000 · Owner · Pool · Bedrooms: 2". The most restrictive ones come
 * first, because small screens cut off the end.
 */
export const filterText = (filter: Attributes[]) =>
  filter
    .toSorted((one, other) => rank(one) - rank(other))
    .map(rowText)
    .filter(Boolean)
    .join(' · ');

const rank = ({ parameterKey, fromToTextfield }: Attributes) =>
  parameterKey === 'category_code' ? 0 : fromToTextfield ? 1 : 2;

function rowText(row: Attributes): string {
  const { parameterKey, title, fromToTextfield, values } = row;
  const name = tr(parameterKey === 'price' ? 'price' : (title?.localized ?? ''));
  const answer = fromToTextfield ? limitsText(row) : values.map(({ localized }) => tr(localized ?? '')).join(' / ');
  if (answer === 'true' || parameterKey === 'category_code') return name;
  // "Owner" is clear without a title. Other answers need theirs, for example "Floor: First".
  return answer && name && parameterKey !== 'campaign_ownership' ? `${name}: ${answer}` : answer;
}

function limitsText({ typeInSearch, searchFrom, searchTo }: Attributes): string {
  const format = (limit: string) =>
    typeInSearch === 'filter_date' ? shortDate(new Date(Number(limit) * 1000)) : decimalNumber(Number(limit));
  const [from, to] = [searchFrom, searchTo].map((limit) => Number(limit) > 0 && format(limit));
  if (!to) return from ? `${tr('from_limit')} ${from}` : '';
  return from ? `${from} – ${to}` : `${tr('up_to_limit')} ${to}`;
}
