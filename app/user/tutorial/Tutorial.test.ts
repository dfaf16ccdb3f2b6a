import { afterEach, beforeEach, expect, test } from 'vitest';
import { preferences } from '#platform/preferences.ts';
import { AppNavigationBarState } from '../bar/AppNavigationBarState.tsx';
import { Tutorial } from './Tutorial.ts';

/** What the screen shows of an element: without a place on it there is none. */
const element = (isOnScreen = true) => ({ getClientRects: () => (isOnScreen ? [{}] : []) }) as unknown as HTMLElement;

let bar: AppNavigationBarState;
let tutorial: Tutorial;
const title = () => tutorial.marks[0]?.title;
const isDone = () => preferences.get('is_first_time_tutotial') === true;

beforeEach(() => {
  preferences.set('is_first_time_tutotial', undefined);
  bar = new AppNavigationBarState('home');
  bar.setAddCampaignRow(element());
  tutorial = new Tutorial(bar);
  Object.assign(tutorial, { filterButton: element(), logoButton: element() });
});
afterEach(() => preferences.set('is_first_time_tutotial', undefined));

test('it waits for the services, goes through the open menu, closes it, and ends among the buttons of the map', async () => {
  const started = tutorial.start();
  expect([bar.menuShown, title()]).toEqual([true, undefined]);
  bar.setFirstServiceRow(element());
  await started;

  const seen = [];
  for (; tutorial.marks.length > 0; tutorial.next()) seen.push([title(), bar.menuShown, isDone()]);
  expect(seen).toEqual([
    ['tutorial_add_campaign', true, false],
    ['tutorial_service', true, false],
    ['tutorial_filter', false, false],
    ['tutorial_support', false, false],
  ]);
  expect(isDone()).toBe(true);

  const next = new Tutorial(bar);
  await next.start();
  expect([next.marks, bar.menuShown]).toEqual([[], false]);
});

test('whoever skips it finds the menu as it was, and never sees it again', async () => {
  bar.setFirstServiceRow(element());
  await tutorial.start();
  tutorial.skip();
  expect([title(), bar.menuShown, isDone()]).toEqual([undefined, true, true]);
});

test('what is not on the screen is left out', async () => {
  bar.setAddCampaignRow(element(false));
  bar.setFirstServiceRow(element(false));
  tutorial.filterButton = null;
  await tutorial.start();
  expect(title()).toBe('tutorial_support');
});

test('a home screen that closes takes it along, and it comes again at the next start', async () => {
  const started = tutorial.start();
  tutorial.dispose();
  bar.setFirstServiceRow(element());
  await started;
  expect([title(), isDone()]).toEqual([undefined, false]);
});
