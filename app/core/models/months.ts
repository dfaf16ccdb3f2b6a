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

/** The name of a month from 1 to 12, in the present language. */
export function getMonthName(month: number): string | undefined {
  const key = months[month - 1];
  return key && tr(key);
}
