import { sumText } from './numbers.ts';
import { tr } from './tr.ts';

/** What is to be paid, such as "1,250.0 R.S". */
export const riyals = (sum: number) => `${sumText(sum)} ${tr('rial_short')}`;
