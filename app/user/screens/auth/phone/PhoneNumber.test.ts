import { expect, test } from 'vitest';
import { countryOf } from '#core/widgets/countries/countries.ts';
import { PhoneNumber } from './PhoneNumber.ts';

test.each<[country: string, typed: string, shown: string, sent: string | undefined]>([
  ['SA', '٠٥٠٠٠٠٠٠٠١', '500000001', '+966500000001'],
  ['SA', '500000001', '500000001', '+966500000001'],
  ['SA', '50000000', '50000000', undefined],
  ['SA', '+966 50 000 0001', '500000001', '+966500000001'],
  ['SA', '+966 050 000 0001', '500000001', '+966500000001'],
  ['SA', '00966500000001', '500000001', '+966500000001'],
  ['SA', '966500000001', '500000001', '+966500000001'],
  ['SA', '+20 100 123 4567', '1001234567', '+201001234567'],
  ['SA', '+1 212 555 0123', '2125550123', '+12125550123'],
  ['SA', '+96650', '50', undefined],
  ['SA', '+96', '+96', undefined],
  ['SA', 'abc', '', undefined],
  ['EG', '01001234567', '1001234567', '+201001234567'],
  ['EG', '100123456', '100123456', undefined],
  ['AE', '0501234567', '0501234567', '+971501234567'],
  ['AE', '501234567', '501234567', '+971501234567'],
  ['AE', '12', '12', undefined],
  ['AE', '', '', undefined],
  ['CA', '+12045550123', '2045550123', '+12045550123'],
])('in %s, "%s" shows as "%s" and is sent as %s, typed or pasted', (code, typed, shown, sent) => {
  const pasted = new PhoneNumber();
  const byHand = new PhoneNumber();
  for (const number of [pasted, byHand]) number.setCountry(countryOf(code) ?? number.country);
  pasted.setText(typed);
  for (const letter of typed) byHand.setText(byHand.text + letter);
  for (const { text, international } of [pasted, byHand]) expect([text, international]).toEqual([shown, sent]);
});

test('does not truncate a number that is too long, but treats it as invalid', () => {
  const number = new PhoneNumber();
  for (const [typed, shown] of [
    ['965 9661 2345', '96596612345'],
    ['5000000019', '5000000019'],
    ['+966 5000000019', '5000000019'],
  ] as const) {
    number.setText(typed);
    expect([number.text, number.international]).toEqual([shown, undefined]);
  }
});

test('clears the number when the user chooses another country', () => {
  const number = new PhoneNumber();
  number.setText('500000001');
  number.setCountry(countryOf('EG') ?? number.country);
  expect(number.text).toBe('');
});
