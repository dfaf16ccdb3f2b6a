import { tr } from '../localization/tr.ts';

const months = [
  'january',
  'february',
  'march',
  'april',
  'may',
  'june',
  'july',
  'august',
  'september',
  'october',
  'november',
  'december',
] as const;

/** Name of a month (1 to 12) in the current app language. */
export function getMonthName(month: number): string | undefined {
  const key = months[month - 1];
  return key && tr(key);
}
