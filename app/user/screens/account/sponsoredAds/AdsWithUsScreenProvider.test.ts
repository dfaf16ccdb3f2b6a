import { expect, test, vi } from 'vitest';
import { tr } from '#core/localization/tr.ts';
import { AppUser } from '#core/models/AppUser.ts';
import { navigateRemoveUntil, stack } from '#core/navigation/navigation.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { AdsWithUsScreenProvider } from './AdsWithUsScreenProvider.ts';

const { documents } = await servicesForTests();

test('asks the user to accept the new price if it has risen since the form was opened', async () => {
  const uid = uniqueId('advertiser');
  await signInAs(uid, { uid });
  SettingsProvider.instance.setAppUser(new AppUser({ uid, phoneNumber: '+966500000001' }));
  const setPrice = (price: number) =>
    documents.write({ kind: 'merge', path: 'configurations/sponsored_ads_price', data: { vip_day_price: price } });
  const waitForDialog = (title: string) => vi.waitFor(() => expect(Object(stack.top?.page).props?.title).toBe(title));

  await setPrice(120);
  navigateRemoveUntil('form');
  const order = new AdsWithUsScreenProvider('Vip', () => {});
  await order.prices.start();
  const pickedFiles = [new File(['a picture'], 'a.jpg', { type: 'image/jpeg' })];
  Object.assign(order, { daysCount: 2, companyActivity: 'A gym', pickedFiles, acceptTerms: true });
  await setPrice(150);
  order.goNext();
  await waitForDialog(tr('order_price_raised'));
  expect(order.adsPrice).toBe(300);
  Object(stack.top?.page).props.posBtnPressed();
  await waitForDialog(tr('new_ads_done'));
  const where = [{ key: 'user_id', is: 'equal' as const, value: uid }];
  expect(await documents.query({ collection: 'sponsored_ads', where })).toMatchObject([{ data: { price: 300 } }]);
});
