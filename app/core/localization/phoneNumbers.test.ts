import { expect, test } from 'vitest';
import { fittingPhone, internationalPhone, nationalPhone, splitAtPhone } from './phoneNumbers.ts';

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

test.each([
  ['national', 10, '', '+966 55 512 3456', '0555123456'],
  ['national', 10, '', '0555123456', '0555123456'],
  ['national', 10, '05', '0097333445566', '05'],
  ['national', 10, '', '97333445566', ''],
  ['national', 10, '0555123456', '965 9661 2345', '0555123456'],
  ['international', 12, '96655512345', '9715012345678', '96655512345'],
  // What one key adds is too much by itself, and the field drops it where it stands.
  ['national', 10, '0555123456', '05551234567', '05551234567'],
  ['national', 10, '971501234567', '97150123456', '97150123456'],
  ['international', 12, '', '00966555123456', '966555123456'],
  ['international', 12, '', '0097333445566', '97333445566'],
  ['international', 12, '966500000001', '055 512 3456', '966555123456'],
  ['international', 12, '055512345', '٠555123456', '966555123456'],
] as const)(
  'a field of %s numbers with %i digits that held "%s" takes "%s" as "%s"',
  (as, maxLength, before, text, shown) => {
    expect(fittingPhone(before, { text, caret: text.length }, { as, maxLength }).text).toBe(shown);
  },
);

test.each([
  ['للتواصل +966 50 123 4567 بعد العصر', '+966 50 123 4567'],
  ['جوال٠٥٠ ١٢٣ ٤٥٦٧.', '٠٥٠ ١٢٣ ٤٥٦٧'],
  ['شقة 12، (050) 123-4567', '(050) 123-4567'],
  ['من الخارج +966 (0) 50.123.4567', '+966 (0) 50.123.4567'],
  ['966501234567+ أو 9200 12345', '966501234567'],
  ['الرقم الموحد 9200 12345', '9200 12345'],
  ['الشركة ٩٢٠ ٠١٢ ٣٤٥ أو 19911', '٩٢٠ ٠١٢ ٣٤٥'],
  ['تحويلة 19911 أو 92-001-2345', '92-001-2345'],
  ['مجانًا 8001 23 4567', '8001 23 4567'],
  ['السعر 800000-900000 أو 1 250 000', undefined],
  ['من 920 000-950 000 أو 9200-10000 ريال', undefined],
  ['القطع 920 و921 و92 بمساحات 800 900 1000 م²', undefined],
  ['يوم 05-10-2024 من 100 - 200 متر', undefined],
  ['الإعلان 1050 123 4567', undefined],
  ['شقة للإيجار 050 123 4567 3 غرف', '050 123 4567'],
  ['+966 050 123 4567 1500 ريال', '+966 050 123 4567'],
  ['جوال/0501234567', '0501234567'],
  ['واتساب https://wa.me/966501234567 أو wa.me/+966501234567', undefined],
  ['الموعد 05-01-2026 10:30', undefined],
  ['الموقع 24.0123456789', undefined],
])('in "%s" the phone number is %s', (text, phone) => {
  const pieces = splitAtPhone(text);
  expect(pieces?.[1]).toBe(phone);
  if (pieces) expect(pieces.join('')).toBe(text);
});
