import { expect, test } from 'vitest';
import { decodeMap } from '#wire/encoding.ts';
import { GeoPoint } from '#wire/values.ts';
import { ServiceOrder } from '../models/ServiceOrder.ts';
import { plainOf } from './plainOf.ts';

test('a tab keeps what was typed or placed, and no file and no record', () => {
  const place = { location: new GeoPoint(24.7, 46.7), names: { cityAr: 'الرياض' } };
  const typed = { text: 'Half', days: 0, isAgreed: false, place, reasons: ['one'] };
  const form = {
    ...typed,
    missing: undefined,
    files: [new File([''], 'a.jpg')],
    order: new ServiceOrder(),
    close() {},
  };
  expect(decodeMap(JSON.parse(JSON.stringify(plainOf(form))))).toEqual(typed);
});
