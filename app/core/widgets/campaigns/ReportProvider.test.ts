import { beforeEach, expect, test, vi } from 'vitest';
import { identity } from '#platform/identity.ts';
import { remoteConfig } from '#platform/remoteConfig.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import type { Name } from '../../models/Name.ts';
import { navigateRemoveUntil, stack } from '../../navigation/navigation.ts';
import { ReportProvider } from './ReportProvider.tsx';

const { documents, config } = await servicesForTests();

const close = vi.fn();
let uid: string;
let campaign: string;
let report: ReportProvider;

beforeEach(async () => {
  uid = uniqueId('reporter');
  campaign = uniqueId('listing');
  await signInAs(uid, { uid });
  navigateRemoveUntil('campaign');
  close.mockClear();
  report = new ReportProvider(campaign, close);
  await report.start();
});

const reasons = () => report.reasons.value as Name[];
const reports = async () =>
  (await documents.query({ collection: `campaigns/${campaign}/reports` })).map(({ data }) => data);
const openKinds = () => stack.openEntries.map(({ kind }) => kind);

test('sends the chosen reason in both languages, and only once per user', async () => {
  const [first, second] = reasons() as [Name, Name];
  expect(report.canSend).toBe(false);
  report.toggleReason(first);
  report.toggleReason(second);
  report.toggleReason(second);
  expect(report.canSend).toBe(false);
  report.toggleReason(second);
  await report.send();
  const sent = { reporter_id: uid, reason_ar: second.ar, reason_en: second.en, another_reason: null };
  expect(await reports()).toMatchObject([sent]);

  report = new ReportProvider(campaign, close);
  report.selectedReason = first;
  await report.send();
  expect(await reports()).toMatchObject([sent]);
  expect(close).toHaveBeenCalledTimes(2);
});

test('a custom reason needs a text, which is kept when the reason is deselected and selected again', async () => {
  const [first, other] = [reasons()[0] as Name, reasons().at(-1) as Name];
  report.toggleReason(other);
  report.setOtherReason('   ');
  expect([report.isOtherReason, report.canSend]).toEqual([true, false]);
  report.setOtherReason('Sold');
  report.toggleReason(first);
  report.toggleReason(other);
  expect([report.otherReason, report.canSend]).toEqual(['Sold', true]);
  report.setOtherReason(' Already sold ');
  await report.send();
  expect(await reports()).toMatchObject([{ reason_en: other.en, another_reason: 'Already sold' }]);
});

test('the sheet stays open with its reason and text if sending fails', async () => {
  const other = reasons().at(-1) as Name;
  report.toggleReason(other);
  report.setOtherReason('Already sold');
  identity.signOut();
  await report.send();
  expect([report.selectedReason, report.otherReason, close.mock.calls, openKinds()]).toEqual([
    other,
    'Already sold',
    [],
    ['screen', 'dialog'],
  ]);
});

test('loading the reasons can be retried after a failure', async () => {
  const validReasons = (await config.get('report_campaign_reason')) as string;
  await config.set('report_campaign_reason', 'none');
  await remoteConfig.fetch({ olderThanSeconds: 0 });
  await report.start();
  expect(report.reasons.state).toBe('failed');
  await config.set('report_campaign_reason', validReasons);
  await report.start();
  expect([report.reasons.state, reasons().length]).toEqual(['done', 6]);
});
