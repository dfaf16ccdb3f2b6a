import { afterEach, expect, test } from 'vitest';
import { language } from './language.ts';
import { tr } from './tr.ts';

afterEach(() => language.change('ar_SA'));

test('literal, computed and stored keys are translated into the current language', async () => {
  const item: number = 3;
  const stored: string = 'weakly';

  await language.change('en_US');
  expect([tr('ok'), tr(`paid_ads_${item}`), tr(stored)]).toEqual(['OK', 'Prominent ad on the map', 'Weekly']);

  await language.change('ar_SA');
  expect([tr('ok'), tr(`paid_ads_${item}`), tr(stored)]).toEqual(['موافق', 'إعلان بارز على الخارطة', 'أسبوعي']);
});

test('a key without a text is returned unchanged', async () => {
  await language.change('en_US');
  // @ts-expect-error a literal key must have a text
  expect(tr('no such key')).toBe('no such key');
  expect(tr('toString' as string)).toBe('toString');
  expect(tr('message_copying_done')).toBe('');
});
