import { expect, test } from 'vitest';
import { GeoPoint, Timestamp } from '#wire/values.ts';
import { parseDocument, stringifyDocument } from './editing.ts';

test('converts a document to text and back without loss', () => {
  const document = {
    whole: new Timestamp(1_767_616_200, 0),
    exact: new Timestamp(1_767_616_200, 120_000_001),
    early: new Timestamp(-62_135_596_800, 5),
    place: new GeoPoint(24.7, 46.6),
    nested: { list: [null, true, 1.5, 'نص\n', { '@odd': 'kept' }] },
  };
  expect(parseDocument(stringifyDocument(document))).toEqual(document);
  expect(stringifyDocument({ whole: document.whole })).toContain('"2026-01-05T12:30:00Z"');
});

test.each(['[]', 'null', '{ "at": { "@time": "tomorrow" } }', '{ "at": { "@time": "2026-02-31T00:00:00Z" } }'])(
  'refuses %s',
  (text) => expect(() => parseDocument(text)).toThrow(),
);
