import { expect, test } from 'vitest';
import type { TabHistory } from '#platform/history.ts';
import { HistorySync } from './HistorySync.ts';
import { ScreenStack } from './ScreenStack.ts';

/** Simulates a browser's history: moves are asynchronous, and adding a step removes the forward steps. */
class FakeTabHistory implements TabHistory {
  hasRecentGesture = true;
  hasLeft = false;
  allowsOneStepPerTouch = false;
  added = 0;
  touch = () => {};
  private onMove = () => {};
  private pendingMoves = Promise.resolve();

  constructor(
    readonly addresses = ['/'],
    public step = addresses.length - 1,
  ) {}

  get address() {
    return this.addresses[this.step] ?? '';
  }

  push(address: string) {
    this.addresses.splice(this.step + 1, Infinity, address);
    this.step += 1;
    this.added += 1;
    if (this.allowsOneStepPerTouch) this.hasRecentGesture = false;
  }

  replace(address: string) {
    this.addresses[this.step] = address;
  }

  move(steps: number) {
    this.pendingMoves = this.pendingMoves.then(async () => {
      await new Promise((resolve) => setTimeout(resolve));
      this.step += steps;
      this.hasLeft ||= this.step < 0;
      this.hasRecentGesture = false;
      if (!this.hasLeft) this.onMove();
    });
  }

  listen(moved: () => void, touched: () => void) {
    this.onMove = moved;
    this.touch = touched;
  }

  /** Waits until all moves are finished. */
  async waitForMoves() {
    for (let awaited: unknown; awaited !== this.pendingMoves; await new Promise((resolve) => setTimeout(resolve))) {
      awaited = this.pendingMoves;
      await awaited;
    }
  }
}

async function openScreens(...names: string[]) {
  const tab = new FakeTabHistory();
  const stack = new ScreenStack();
  new HistorySync(tab, stack);
  const screens = names.map((name) => stack.push('screen', name, { address: `/${name}` }));
  await tab.waitForMoves();
  return { tab, stack, screens, names: () => stack.openEntries.map(({ page }) => page) };
}

test('the back key closes one screen at a time, and leaves the app from the last one', async () => {
  const { tab, names } = await openScreens('home', 'order', 'offers');
  expect([tab.step, tab.address]).toEqual([2, '/offers']);

  tab.move(-1);
  await tab.waitForMoves();
  expect([names(), tab.step, tab.address]).toEqual([['home', 'order'], 1, '/order']);

  tab.move(-1);
  await tab.waitForMoves();
  tab.move(-1);
  await tab.waitForMoves();
  expect([names(), tab.hasLeft]).toEqual([['home'], true]);
});

test('two quick presses of the back key close two screens', async () => {
  const { tab, names } = await openScreens('home', 'order', 'offers', 'chat');
  tab.move(-1);
  tab.move(-1);
  await tab.waitForMoves();
  expect([names(), tab.step]).toEqual([['home', 'order'], 1]);
});

test('the history follows when code closes a screen in the middle or several screens at once', async () => {
  const { tab, screens, names } = await openScreens('home', 'order', 'offers', 'chat');
  screens[1]?.close();
  await tab.waitForMoves();
  expect([names(), tab.step, tab.address]).toEqual([['home', 'offers', 'chat'], 2, '/chat']);

  screens[3]?.close();
  screens[2]?.close();
  await tab.waitForMoves();
  expect([names(), tab.step, tab.address]).toEqual([['home'], 0, '/home']);
});

test('screens that open while the history is moving show their address and close one at a time', async () => {
  const { tab, stack, screens, names } = await openScreens('home', 'order', 'offers');
  screens[2]?.close();
  screens[1]?.close();
  await Promise.resolve();
  stack.push('screen', 'chat', { address: '/chat' });
  stack.push('screen', 'photo');
  stack.push('dialog', 'sure?');
  await tab.waitForMoves();
  expect([names(), tab.step, tab.address]).toEqual([['home', 'chat', 'photo', 'sure?'], 2, '/chat']);

  for (const left of [['home', 'chat', 'photo'], ['home', 'chat'], ['home']]) {
    tab.move(-1);
    await tab.waitForMoves();
    expect(names()).toEqual(left);
  }
});

test('pressing the back key while code closes screens closes one more screen', async () => {
  const { tab, screens, names } = await openScreens('home', 'order', 'offers', 'chat', 'photo');
  tab.move(-1);
  screens[4]?.close();
  screens[3]?.close();
  await tab.waitForMoves();
  expect([names(), tab.step]).toEqual([['home', 'order'], 1]);
});

test('the forward key does not reopen a closed screen', async () => {
  const { tab, names } = await openScreens('home', 'order');
  tab.move(-1);
  await tab.waitForMoves();
  tab.move(1);
  await tab.waitForMoves();
  expect([names(), tab.step, tab.address]).toEqual([['home'], 0, '/home']);
});

test('when a touch allows only one history step, further screens share it and still close one at a time', async () => {
  const { tab, stack, names } = await openScreens('home');
  tab.allowsOneStepPerTouch = true;
  for (const name of ['order', 'offers', 'chat']) stack.push('screen', name);
  await tab.waitForMoves();
  expect(tab.addresses).toHaveLength(2);

  for (const left of [['home', 'order', 'offers'], ['home', 'order'], ['home']]) {
    tab.move(-1);
    await tab.waitForMoves();
    expect([names(), tab.hasLeft]).toEqual([left, false]);
  }
});

test('an entry that refuses the back key stays open after repeated presses, and adds no further history steps', async () => {
  const { tab, stack, names } = await openScreens('home', 'order');
  const overlay = stack.push('overlay', 'saving', { dismissOnBackKeyPress: false });
  await tab.waitForMoves();
  for (let press = 0; press < 3; press++) {
    tab.move(-1);
    await tab.waitForMoves();
  }
  expect([names(), tab.step, tab.addresses.length]).toEqual([['home', 'order', 'saving'], 2, 3]);

  overlay.close();
  await tab.waitForMoves();
  expect([names(), tab.step]).toEqual([['home', 'order'], 1]);
});

test('a dialog opened by the back key shares the history step of its screen, and the next press closes only the dialog', async () => {
  const { tab, stack, names } = await openScreens('home', 'waiting');
  stack.top?.addBackAction(() => stack.push('dialog', 'nobody yet'));
  await tab.waitForMoves();
  tab.move(-1);
  await tab.waitForMoves();
  expect(names()).toEqual(['home', 'waiting', 'nobody yet']);

  tab.move(-1);
  await tab.waitForMoves();
  expect([names(), tab.addresses.length]).toEqual([['home', 'waiting'], 3]);
});

test.each([
  ['a new tab', ['/offers']],
  ['a reloaded tab with several history entries', ['/', '/order', '/offers']],
])('in %s, the screen of the launch address is one history step above the first screen', async (_start, addresses) => {
  const tab = new FakeTabHistory(addresses);
  tab.hasRecentGesture = false;
  const stack = new ScreenStack();
  new HistorySync(tab, stack);
  stack.push('screen', 'home');
  stack.push('screen', 'offers', { address: '/offers' });
  await tab.waitForMoves();
  expect([tab.step, tab.address]).toEqual([1, '/offers']);

  tab.move(-1);
  await tab.waitForMoves();
  expect([stack.openEntries.map(({ page }) => page), tab.step, tab.address]).toEqual([['home'], 0, '/']);
});

test('a history step added without a touch is renewed once by the next touch, so that the back key does not skip it', async () => {
  const { tab, stack, names } = await openScreens('home');
  tab.hasRecentGesture = false;
  stack.push('dialog', 'advertisement');
  await tab.waitForMoves();
  const { added } = tab;
  for (let touch = 0; touch < 2; touch++) {
    tab.touch();
    await tab.waitForMoves();
  }
  expect([names(), tab.step, tab.added]).toEqual([['home', 'advertisement'], 1, added + 1]);
});
