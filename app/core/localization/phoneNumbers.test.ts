import { expect, test } from 'vitest';
import { internationalPhone, nationalPhone } from './phoneNumbers.ts';

test.each([
  ['0512345678', '+966512345678', '0512345678'],
  ['٠٥١ ٢٣٤ ٥٦٧٨', '+966512345678', '0512345678'],
  ['512345678', '+966512345678', '0512345678'],
  ['966512345678', '+966512345678', '0512345678'],
  ['+966 (0) 51 234 5678', '+966512345678', '0512345678'],
  ['00966512345678', '+966512345678', '0512345678'],
  ['+96600966512345678', '+966512345678', '0512345678'],
  ['0097333445566', '+97333445566', undefined],
  ['971501234567', '+971501234567', undefined],
  ['+97333445566', '+97333445566', undefined],
  ['+966971501234567', '+971501234567', undefined],
  ['+96600971501234567', '+971501234567', undefined],
  ['+966', undefined, undefined],
  ['', undefined, undefined],
])('"%s" is %s, here %s', (typed, international, national) => {
  expect([internationalPhone(typed), nationalPhone(typed)]).toEqual([international, national]);
});
