import { afterEach, beforeEach, expect, test } from 'vitest';
import { preferences } from '#platform/preferences.ts';
import { AppNavigationBarState } from '../bar/AppNavigationBarState.tsx';
import { Tutorial } from './Tutorial.ts';

/** Fake element. If it is not on the screen, it has no client rects. */
const element = (isOnScreen = true) => ({ getClientRects: () => (isOnScreen ? [{}] : []) }) as unknown as HTMLElement;

let bar: AppNavigationBarState;
let tutorial: Tutorial;
const title = () => tutorial.remainingSteps[0]?.title;
const isDone = () => preferences.get('is_first_time_tutotial') === true;

beforeEach(() => {
  preferences.set('is_first_time_tutotial', undefined);
  bar = new AppNavigationBarState('home');
  bar.setAddCampaignRow(element());
  tutorial = new Tutorial(bar);
  Object.assign(tutorial, { filterButton: element(), logoButton: element() });
});
afterEach(() => preferences.set('is_first_time_tutotial', undefined));

test('waits for the services, then highlights rows of the open menu, and finally buttons of the map', async () => {
  const started = tutorial.start();
  expect([bar.menuShown, title()]).toEqual([true, undefined]);
  bar.setFirstServiceRow(element());
  await started;

  const seen = [];
  for (; tutorial.remainingSteps.length > 0; tutorial.next()) seen.push([title(), bar.menuShown, isDone()]);
  expect(seen).toEqual([
    ['tutorial_add_campaign', true, false],
    ['tutorial_service', true, false],
    ['tutorial_filter', false, false],
    ['tutorial_support', false, false],
  ]);
  expect(isDone()).toBe(true);

  const next = new Tutorial(bar);
  await next.start();
  expect([next.remainingSteps, bar.menuShown]).toEqual([[], false]);
});

test('leaves the menu open when it is skipped, and is not shown again', async () => {
  bar.setFirstServiceRow(element());
  await tutorial.start();
  tutorial.skip();
  expect([title(), bar.menuShown, isDone()]).toEqual([undefined, true, true]);
});

test('skips steps whose target is not on the screen', async () => {
  bar.setAddCampaignRow(element(false));
  bar.setFirstServiceRow(element(false));
  tutorial.filterButton = null;
  await tutorial.start();
  expect(title()).toBe('tutorial_support');
});

test('ends when the home screen closes, and is shown again at the next start', async () => {
  const started = tutorial.start();
  tutorial.dispose();
  bar.setFirstServiceRow(element());
  await started;
  expect([title(), isDone()]).toEqual([undefined, false]);
});
