/*
 * Runs the sign-on from opening the external page to the stored identity, with a simulated sign-on
 * window in place of the real site. A test starts an attempt, picks a person on the page and
 * returns to the app, which lets the polling find the result. Outcomes are read from the attempt
 * itself, the user's document or the newest notice. The services and the `NationalSignOn` instance
 * are shared, so each test gets a new user.
 */
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';
import { documents } from '#platform/documents.ts';
import { identity } from '#platform/identity.ts';
import { tabPreferences } from '#platform/preferences.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { SignOnWindow } from '#testing/signOnWindow.ts';
import { tr } from '../localization/tr.ts';
import { notices } from '../widgets/notices/notices.ts';
import { NationalSignOn } from './NationalSignOn.ts';
import { SettingsProvider } from './SettingsProvider.ts';

const { switches, documents: stored } = await servicesForTests();
const signOn = NationalSignOn.instance;

const browser = new SignOnWindow();
const { page } = browser;
afterAll(() => vi.unstubAllGlobals());

let uid: string;
beforeEach(async () => {
  uid = uniqueId();
  await signInAs(uid, { uid });
  await SettingsProvider.instance.initializeApp();
});
afterEach(() => vi.restoreAllMocks());

const signOnAs = (person: string) => browser.pick(person);
const reload = () => browser.returnToApp();
/**
 * Takes just the newest notice, so those left from earlier tests don't matter; with none visible
 * the list is empty.
 */
const shownTitles = () =>
  notices.visibleNotices.slice(-1).map(({ content }) => (content as { props: { title: string } }).props.title);

test('the user is verified after signing on and returning to the app, and each sign-on page works only once', async () => {
  const verified = signOn.verifyAccount();
  expect([await signOnAs('new-citizen'), await signOnAs('new-citizen')]).toEqual([200, 410]);
  reload();
  await verified;
  const { nafazUserId } = (await documents.read(`users/${uid}`)) ?? {};
  expect(nafazUserId).toMatch(/^1\d{9}$/);
  expect(SettingsProvider.instance.appUser?.nafazUserId).toBe(nafazUserId);
  expect(shownTitles()).toEqual([tr('your_account_is_verified')]);
});

test('a verification is completed after the browser has discarded the tab, but only once', async () => {
  signOn.start();
  // The attempt is stored only after the address of the page has arrived. Resuming before that
  // would find nothing to continue.
  await vi.waitUntil(() => tabPreferences.get('sign_on'));
  await signOnAs('new-citizen');
  // A new instance knows no current attempt, as after a reload, so it depends on what the tab has
  // stored. Finishing the verification deletes that, hence the `undefined` below.
  await new NationalSignOn().resumeVerification();
  expect(SettingsProvider.instance.appUser?.nafazUserId).toMatch(/^1\d{9}$/);
  expect(shownTitles()).toEqual([tr('your_account_is_verified')]);
  expect(new NationalSignOn().resume()).toBeUndefined();
});

test('the identity of a guest includes the signature that proves it to the services', async () => {
  // Sign out before starting, because a change of user cancels a running attempt.
  identity.signOut();
  const { outcome } = signOn.start();
  await signOnAs('new-citizen');
  reload();
  const signedOn = await outcome;
  if (signedOn.kind !== 'signed-on') throw new Error(signedOn.kind);
  const where = [{ key: 'signature', is: 'equal' as const, value: signedOn.signature }];
  const [found] = await stored.query({ collection: 'elm', where });
  expect(found?.data).toEqual({ ...signedOn.person.toMap(), signature: signedOn.signature });
});

test('an attempt without a sign-on times out after 30 reads, and does not read while the app is hidden', async () => {
  const querySpy = vi.spyOn(documents, 'query');
  const { outcome } = signOn.start();
  let outcomeKind: string | undefined;
  void outcome.then(({ kind }) => {
    outcomeKind = kind;
  });
  await signOnAs('nobody');
  page.hidden = true;
  reload();
  page.hidden = false;
  expect(querySpy).not.toHaveBeenCalled();
  // Each round returns to the app to bring on the next poll. At the normal interval, 30 polls of 5
  // seconds would take 150 seconds, far beyond the timeout of 10.
  await vi.waitUntil(() => reload() && outcomeKind, { interval: 1, timeout: 10_000 });
  expect([outcomeKind, querySpy.mock.calls.length]).toEqual(['timed-out', 30]);
});

test.each([
  ['another sign-on', () => signOn.start()],
  ['signing out', () => identity.signOut()],
])('%s cancels a pending sign-on and closes its window', async (_, end) => {
  const { outcome } = signOn.start();
  // Keep this window before calling `end`, which may itself start another sign-on.
  const signOnWindow = browser.site;
  end();
  expect(await outcome).toEqual({ kind: 'cancelled' });
  await vi.waitUntil(() => signOnWindow.closed);
});

// The first case fails before there is a page; the second signs on properly but fails when the
// identity is written to the user's document.
test.each<[string, () => Promise<unknown>]>([
  ['cannot begin', () => switches.set('national-sign-on', false)],
  ['cannot be stored', async () => vi.spyOn(documents, 'write').mockRejectedValue(new Error('offline'))],
])('a verification that %s is reported as failed, and the next one works', async (_, causeFailure) => {
  await causeFailure();
  const failed = signOn.verifyAccount();
  if (await switches.isOn('national-sign-on')) await signOnAs('new-citizen');
  reload();
  await failed;
  expect(shownTitles()).toEqual([tr('verification_wrong')]);

  // Undo both causes, whichever case ran, so that the second attempt shows the failed one left
  // nothing in its way.
  vi.restoreAllMocks();
  await switches.set('national-sign-on', true);
  const verified = signOn.verifyAccount();
  await signOnAs('new-citizen');
  reload();
  await verified;
  expect(shownTitles()).toEqual([tr('your_account_is_verified')]);
});
