import { afterEach, expect, test, vi } from 'vitest';
import type { TextKey } from '#core/localization/texts/keys.ts';
import { tr } from '#core/localization/tr.ts';
import { AppUser } from '#core/models/AppUser.ts';
import { District } from '#core/models/District.ts';
import { FirestoreTicket } from '#core/models/FirestoreTicket.ts';
import { navigateTo, stack } from '#core/navigation/navigation.ts';
import { ConversationsRepo } from '#core/repositories/ConversationsRepo.ts';
import { NewTicketProvider } from '#core/screens/tickets/NewTicketProvider.tsx';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { loseNextResponse } from '#testing/loseNextResponse.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { simulatePageLoads } from '#testing/simulatePageLoads.ts';
import { newId } from '#wire/newId.ts';
import type { StoredMap } from '#wire/values.ts';
import { AdsWithUsScreenProvider } from './account/sponsoredAds/AdsWithUsScreenProvider.ts';
import { NewBlogNewsScreenProvider } from './blog/NewBlogNewsScreenProvider.ts';
import { NewClientMeetingScreenProvider } from './clients/NewClientMeetingScreenProvider.ts';
import { DistrictNewRateScreenProvider, ratedTopics } from './home/district/DistrictNewRateScreenProvider.ts';

const loadPage = simulatePageLoads();
const { documents } = await servicesForTests();
afterEach(() => vi.restoreAllMocks());

interface FormCase {
  open: () => { form: object; send: () => unknown };
  input: object;
  /** Input that is not restored after a reload, so the user has to choose it again. */
  choose: () => object;
  correction: object;
  /** Title of the dialog after a success. */
  success: TextKey;
  /** What the form stores: one document in each of these collections. */
  stored: (uid: string) => [collection: string, data: StoredMap][];
  /** Makes the first attempt fail after it has stored the document. */
  interrupt?: () => void;
}

const close = () => {};
const district = new District({ id: newId(), districtEn: newId(), regionEn: 'Riyadh', countryEn: 'Saudi Arabia' });
const pickFile = () => [new File(['a picture'], 'a.jpg', { type: 'image/jpeg' })];

const ticket: FormCase = {
  open() {
    const form = new NewTicketProvider(close);
    return { form, send: form.send };
  },
  input: { message: 'Help' },
  choose: () => ({ category: new FirestoreTicket({ id: 'payments', nameEn: 'Payments' }) }),
  correction: { message: 'Please help' },
  success: 'ticket was sent',
  stored: (uid) => [
    [`users/${uid}/user_tickets`, { message: 'Please help' }],
    ['conversations', {}],
  ],
};

const forms: Record<string, FormCase> = {
  'a ticket': ticket,
  'a ticket whose chat is missing': {
    ...ticket,
    interrupt: () =>
      vi.spyOn(ConversationsRepo.instance, 'createTicketConversation').mockRejectedValueOnce(new Error('offline')),
  },
  'a blog post': {
    open() {
      const form = new NewBlogNewsScreenProvider(close);
      return { form, send: form.createBlogNews };
    },
    input: { title: 'Homes', content: 'New homes', categoryCode: 'news' },
    choose: () => ({ pickedFiles: pickFile() }),
    correction: { title: 'Land' },
    success: 'new_news_added',
    stored: () => [['blog_news', { title: 'Land', content: 'New homes' }]],
  },
  'a sponsored ad': {
    open() {
      const form = new AdsWithUsScreenProvider('Vip', close);
      return { form, send: () => form.prices.start().then(form.goNext) };
    },
    input: { daysCount: 2, companyActivity: 'A gym', acceptTerms: true },
    choose: () => ({ pickedFiles: pickFile() }),
    correction: { daysCount: 3 },
    success: 'new_ads_done',
    stored: (uid) => [
      ['sponsored_ads', { days_count: 3, price: 360 }],
      [`users/${uid}/financial_movement`, { item_price: 360 }],
    ],
  },
  'a meeting with a reminder': {
    open() {
      const form = new NewClientMeetingScreenProvider('huda', undefined, close);
      return { form, send: form.createNewClientMeeting };
    },
    input: { description: 'Called', reminder: true, dateTime: new Date(Date.now() + 3_600_000) },
    choose: () => ({ files: pickFile() }),
    correction: { description: 'Met' },
    success: 'new_meeting_added',
    stored: (uid) => [
      [`users/${uid}/meetings`, { description: 'Met' }],
      ['reminders', { client_id: 'huda' }],
    ],
  },
  'a rating of a district': {
    open() {
      const form = new DistrictNewRateScreenProvider(district, close);
      return { form, send: form.sendRateButton };
    },
    input: { rates: Object.fromEntries(ratedTopics.map((topic) => [topic, 4])) },
    choose: () => ({}),
    correction: { comment: 'Quiet' },
    success: 'your_rate_added',
    stored: () => [[`districts_v2/${district.id}/ratings`, { street_rating: 4, rating_content: 'Quiet' }]],
  },
};

test.each(Object.entries(forms))(
  '%s is stored once if its form is sent again after a reload',
  async (name, formCase) => {
    const { open, input, choose, correction, success, stored, interrupt = loseNextResponse } = formCase;
    const uid = uniqueId();
    await signInAs(uid, { uid });
    SettingsProvider.instance.setAppUser(new AppUser({ uid, fullName: 'Sara', phoneNumber: '+966500000001' }));
    const prices = { vip_day_price: 120 };
    await documents.write(
      { kind: 'merge', path: 'configurations/sponsored_ads_price', data: prices },
      { kind: 'merge', path: `districts_v2/${district.id}`, data: district.toMap() },
    );
    const expected = stored(uid);
    const readAll = async () => {
      await documents.settled();
      return Promise.all(expected.map(([collection]) => documents.query({ collection })));
    };
    const before = (await readAll()).flat().map(({ path }) => path);
    const dialogTitle = () => (stack.top?.kind === 'dialog' ? Object(stack.top.page).props.title : undefined);

    const first = open();
    (await loadPage()).persistFormInput(name, first.form, () => true);
    Object.assign(first.form, input, choose());
    interrupt();
    navigateTo('form');
    first.send();
    await vi.waitFor(() => expect(dialogTitle()).toBeDefined());
    expect((await readAll())[0]?.filter(({ path }) => !before.includes(path))).toHaveLength(1);

    const restored = open();
    expect((await loadPage()).persistFormInput(name, restored.form, () => true)).toBe(true);
    Object.assign(restored.form, choose(), correction);
    navigateTo('form');
    restored.send();
    await vi.waitFor(() => expect(dialogTitle()).toBe(tr(success)));
    const created = (await readAll()).map((found) => found.filter(({ path }) => !before.includes(path)));
    expect(created).toMatchObject(expected.map(([, data]) => [{ data }]));
  },
);
