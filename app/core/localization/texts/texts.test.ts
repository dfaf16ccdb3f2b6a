import { expect, test } from 'vitest';

type Text = { ar: string; en: string };

const files = import.meta.glob<Record<string, Text>>('./*.json', { import: 'default', eager: true });
const rows = Object.entries(files).flatMap(([file, texts]) =>
  Object.entries(texts).map(([key, text]) => ({ file, key, text })),
);

test('every key has a text in both languages', () => {
  const incomplete = rows.filter(
    ({ text }) => typeof text.ar !== 'string' || typeof text.en !== 'string' || !text.ar !== !text.en,
  );
  expect(incomplete).toEqual([]);
});

test('no two files have the same key', () => {
  const first = new Map(rows.toReversed().map(({ key, file }) => [key, file]));
  expect(rows.filter(({ key, file }) => first.get(key) !== file)).toEqual([]);
});
