import { expect, test, vi } from 'vitest';
import { identity } from '#platform/identity.ts';
import { tabPreferences } from '#platform/preferences.ts';
import { simulatePageLoads } from '#testing/simulatePageLoads.ts';
import { GeoPoint } from '#wire/values.ts';
import { ServiceOrder } from '../models/ServiceOrder.ts';
import { navigateTo } from '../navigation/navigation.ts';

const loadPage = simulatePageLoads();

test('typed values survive page reloads until the form is closed, except for files and records', async () => {
  const place = { location: new GeoPoint(24.7, 46.7), names: { cityAr: 'الرياض' } };
  const input = { text: 'Half', days: 0, isAgreed: false, place, reasons: ['one'], reminder: new Date(2030, 0, 2) };
  const form = {
    ...input,
    missing: undefined,
    files: [new File([''], 'a.jpg')],
    order: new ServiceOrder(),
    close() {},
  };
  const { persistFormInput } = await loadPage();
  expect(persistFormInput('ticket', form, () => true)).toBe(false);
  navigateTo('a screen');
  await loadPage();
  navigateTo('another screen, and not the form');

  const next = await loadPage();
  const restored = {};
  let hasUnsavedInput = true;
  expect(next.persistFormInput('another ticket', {}, () => false)).toBe(false);
  expect(next.persistFormInput('ticket', restored, () => hasUnsavedInput)).toBe(true);
  expect(restored).toEqual(input);
  navigateTo('what is looked up');
  const now = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 31 * 24 * 3_600_000);
  expect((await loadPage()).persistFormInput('ticket', {}, () => false)).toBe(false);
  now.mockRestore();
  hasUnsavedInput = false;
  navigateTo('what comes after it');
  expect((await loadPage()).persistFormInput('ticket', {}, () => false)).toBe(false);
});

test('answers that earlier versions of the app stored without a date are kept for another month', async () => {
  const storedDrafts = Object.entries({ a: 'Half', b: 'Another' }).map(([formId, text]) => [
    `${identity.uid} ${formId}`,
    { id: formId, values: { text } },
  ]);
  tabPreferences.set('typed_answers', Object.fromEntries(storedDrafts));
  const restored = {};
  expect((await loadPage()).persistFormInput('a', restored, () => false)).toBe(true);
  expect(restored).toEqual({ text: 'Half' });
  navigateTo('a screen');
  const now = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 31 * 24 * 3_600_000);
  expect((await loadPage()).persistFormInput('b', {}, () => false)).toBe(false);
  now.mockRestore();
});
