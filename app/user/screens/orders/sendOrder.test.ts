import { afterEach, expect, test, vi } from 'vitest';
import { tr } from '#core/localization/tr.ts';
import { AppUser } from '#core/models/AppUser.ts';
import { ServiceOrder } from '#core/models/ServiceOrder.ts';
import type { EntryHandle } from '#core/navigation/Entry.ts';
import { navigateRemoveUntil, navigateTo, stack } from '#core/navigation/navigation.ts';
import { registerRoutes } from '#core/navigation/routes.ts';
import { ServiceOrdersRepo } from '#core/repositories/ServiceOrdersRepo.ts';
import { ServicesRepo } from '#core/repositories/ServicesRepo.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { network } from '#platform/network.ts';
import { loseNextResponse } from '#testing/loseNextResponse.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import type { OrderType } from '#wire/orderTypes.ts';
import type { StoredMap } from '#wire/values.ts';
import { payForOrder, sendOrder } from './sendOrder.tsx';

const { documents } = await servicesForTests();
registerRoutes({ '/HomeScreen': () => 'home' });
afterEach(() => vi.restoreAllMocks());

const kinds = () => stack.openEntries.map(({ kind }) => kind);
const pages = () => stack.openEntries.map(({ page }) => Object(page).props ?? page);

test('a retry after a lost response creates no second order, and reports that later edits were not saved', async () => {
  const userUID = uniqueId('customer');
  await signInAs(userUID, { uid: userUID });
  navigateRemoveUntil('form');
  const order = new ServiceOrder({ orderType: 'cooperation', userUID });
  loseNextResponse();
  expect([await sendOrder(order), kinds()]).toEqual([false, ['screen', 'dialog']]);

  const where = [{ key: 'user_uid', is: 'equal' as const, value: userUID }];
  const [stored] = await documents.query({ collection: 'orders', where });
  await documents.write({ kind: 'merge', path: `${stored?.path}`, data: { is_offered: true } });
  order.city = 'Jeddah';
  stack.top?.close();
  const sending = sendOrder(order);
  await vi.waitFor(() => expect(Object(stack.top?.page).props?.title).toBe(tr('earlier_version_sent')));
  stack.top?.close();
  expect(await sending).toBe(true);
  expect(order).toMatchObject({ id: stored?.id, isOffered: true, city: undefined });
  expect(await documents.query({ collection: 'orders', where })).toMatchObject([{ data: { is_offered: true } }]);
});

test('reports a missing network connection without looking up the price first', async () => {
  navigateRemoveUntil('form');
  vi.spyOn(network, 'isOffline', 'get').mockReturnValue(true);
  vi.spyOn(ServiceOrdersRepo.instance, 'createNewOrder').mockResolvedValue(false);
  const lookUp = vi.spyOn(ServicesRepo.instance, 'getPriceFor').mockResolvedValue(undefined);
  expect(await sendOrder(new ServiceOrder({ isCash: false }))).toBe(false);
  expect([Object(stack.top?.page).props?.title, lookUp.mock.calls]).toEqual([tr('no internet connction'), []]);
  stack.top?.close();
});

test.each<[kind: OrderType, more: StoredMap]>([
  ['cooperation', {}],
  ['notarization', { contract_type: 'commercial' }],
])('asks the user to accept a raised price before it sends a %s order', async (orderType, more) => {
  const userUID = uniqueId('customer');
  await signInAs(userUID, { uid: userUID });
  navigateRemoveUntil('form');
  const code = uniqueId('code');
  const service = { code, order_type: orderType, is_cash: false, price_from: 120.5, parent_id: 'one' };
  await documents.write(
    { kind: 'replace', path: `services/${code}`, data: service },
    { kind: 'replace', path: 'configurations/rent_contract', data: { residential: 90, commercial: 120 } },
  );
  const order = ServiceOrder.fromMap({
    ...{ order_type: orderType, user_uid: userUID, service_code: code, is_cash: false, offer_price: 100 },
    ...more,
  }) as ServiceOrder;
  const answerPriceDialog = async (button: 'posBtnPressed' | 'negBtnPressed') => {
    const sending = sendOrder(order);
    await vi.waitFor(() => expect(Object(stack.top?.page).props?.title).toBe(tr('order_price_raised')));
    Object(stack.top?.page).props[button]();
    return sending;
  };
  expect([await answerPriceDialog('negBtnPressed'), order.offerPrice, kinds()]).toEqual([false, 100, ['screen']]);
  expect([await answerPriceDialog('posBtnPressed'), order.offerPrice]).toEqual([true, 120]);
  expect(await documents.read(`orders/${order.id}`)).toMatchObject({ offer_price: 120 });
});

test.each([
  [199, [{ amount: 199, itemReference: 'orders/o1', paymentCase: 'OrderPrice', itemNumber: 'RO0077' }]],
  [0, []],
])(
  'closes the form of an order for %d riyals, opens the payment unless it is free, and reports an unfinished payment',
  async (offerPrice, payment) => {
    SettingsProvider.instance.setAppUser(new AppUser({ uid: 'one' }));
    navigateRemoveUntil('a tab');
    navigateTo('form');
    payForOrder(new ServiceOrder({ id: 'o1', offerPrice, orderNumber: 'RO0077' }));
    expect(pages()).toEqual(['home', ...payment]);
    (stack.top as EntryHandle<boolean>).close(false);
    await vi.waitFor(() => expect(kinds()).toEqual(offerPrice ? ['screen', 'dialog'] : ['screen']));
  },
);
