import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { remoteConfig } from '#platform/remoteConfig.ts';
import type { RunningServices } from '#services/start.ts';
import { servicesForTests } from '#testing/services.ts';
import { navigateNamedRemoveUntil, stack } from '../navigation/navigation.ts';
import { registerRoutes } from '../navigation/routes.ts';
import { DynamicLinkService } from './DynamicLinkService.ts';

const links = DynamicLinkService.instance;
let services: RunningServices;

registerRoutes({
  '/HomeScreen': () => 'home',
  '/campaign_details_screen': ({ campaignId }) => `campaign ${campaignId}`,
});

beforeAll(async () => {
  services = await servicesForTests();
  await remoteConfig.fetch({ olderThanSeconds: 0 });
});

beforeEach(() => {
  navigateNamedRemoveUntil('/HomeScreen');
});

const openPages = () => stack.openEntries.map(({ page, kind }) => (kind === 'screen' ? page : kind));
const fetchPage = async (address = '') => {
  const answer = await fetch(address);
  return { status: answer.status, page: await answer.text() };
};

test('the link of an advertisement has a preview for messengers, and opens the advertisement within the app', async () => {
  const createLink = () =>
    links.createDynamicLink({
      applicationType: 'user',
      urlParams: '?campaignId=a1&x="><script>',
      socialMetaTagParameters: {
        title: 'RL007 <b>',
        description: 'A villa',
        imageUrl: '/services/files/o/villa?token=1',
      },
    });
  const link = await createLink();
  expect(link).toMatch(new RegExp(`^${services.address}/l/\\w{10}$`));
  expect(await createLink()).toBe(link);

  const { status, page } = await fetchPage(link);
  expect(status).toBe(200);
  expect(page).toContain('property="og:title" content="RL007 &lt;b&gt;"');
  expect(page).toContain(`property="og:image" content="${services.address}/services/files/o/villa?token=1"`);
  expect(page).toContain(`content="0;url=${services.address}/?campaignId=a1&amp;x=&quot;&gt;&lt;script&gt;"`);

  expect(links.launchURL(link as string)).toBe(true);
  await expect.poll(openPages).toEqual(['home', 'campaign a1']);

  const appLink = await links.createDynamicLink({ applicationType: 'user' });
  const fetchSpy = vi.spyOn(globalThis, 'fetch');
  links.launchURL(`${appLink}`);
  await expect.poll(() => fetchSpy.mock.settledResults.length).toBe(1);
  await new Promise((resolve) => setTimeout(resolve, 50));
  fetchSpy.mockRestore();
  expect(openPages()).toEqual(['home', 'campaign a1']);
});

test.each([
  ['the main screen', 'user', 'vorlenmainscreen', '/?'],
  ['another site', 'user', '//elsewhere.example/?a=1', '/?a=1'],
] as const)('a link to %s opens a page of the app', async (_what, applicationType, urlParams, target) => {
  const { page } = await fetchPage(await links.createDynamicLink({ applicationType, urlParams }));
  expect(page).toContain(`content="0;url=${services.address}${target}"`);
});

test('a partner link shows a page about the partner app, and an unknown link shows a page that leads to this app', async () => {
  const partner = await links.createDynamicLink({ applicationType: 'provider' });
  expect((await fetchPage(partner)).page).toContain('تطبيق الشركاء');
  for (const unknown of [`${services.address}/l/nothing`, partner?.replace('/p/', '/l/')]) {
    const { status, page } = await fetchPage(unknown);
    expect([status, page]).toEqual([404, expect.stringContaining('action="/"')]);
  }

  links.launchURL(`${services.address}/l/nothing`);
  await expect.poll(openPages).toEqual(['home', 'dialog']);
});
