import { expect, test } from 'vitest';
import { findCountries } from './countries.ts';

test.each([
  ['', 'SA'],
  ['المملكه العربيه', 'SA'],
  ['الامارات', 'AE'],
  ['united arab', 'AE'],
  ['  Egy', 'EG'],
  ['+٩٧١', 'AE'],
  ['brit', 'GB'],
  ['usa', 'US'],
  ['أمريكا', 'US'],
  ['مصرية', 'EG'],
  ['هندي', 'IN'],
  ['filipino', 'PH'],
  ['dutch', 'NL'],
])('searching for "%s" lists %s first', (text, code) => {
  expect(findCountries(text)[0]?.code).toBe(code);
});
