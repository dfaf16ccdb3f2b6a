import { beforeEach, expect, test } from 'vitest';
import { AppUser } from '#core/models/AppUser.ts';
import { ServiceOrder } from '#core/models/ServiceOrder.ts';
import { navigateRemoveUntil } from '#core/navigation/navigation.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { newPerson, servicesForTests, signInAs } from '#testing/services.ts';
import { GeoPoint } from '#wire/values.ts';
import { inputsFor } from './detailsInputs.ts';
import { NewServiceOrderDetailsScreenProvider } from './NewServiceOrderDetailsScreenProvider.ts';
import { writePlace } from './writePlace.ts';

const { documents } = await servicesForTests();
let order: ServiceOrder;

beforeEach(async () => {
  const uid = newPerson('customer');
  await signInAs(uid, { uid });
  SettingsProvider.instance.setAppUser(new AppUser({ uid, phoneNumber: '+966500000001' }));
  navigateRemoveUntil('form');
  order = new ServiceOrder({ orderType: 'service', userUID: uid });
});

function filledForm(serviceCode: string): NewServiceOrderDetailsScreenProvider {
  order.serviceCode = serviceCode;
  const form = new NewServiceOrderDetailsScreenProvider(order);
  for (const { name } of form.inputs) form.type(name, '12');
  return form;
}

test.each(['59', '70', '576', '14', '8', '1000', 'unknown'])(
  'all that a service of code %s asks for is needed',
  (code) => {
    const form = filledForm(code);
    expect(form.isNextEnabled).toBe(true);
    for (const { name } of inputsFor(code)) {
      form.type(name, '  ');
      expect(form.isNextEnabled, name).toBe(false);
      form.type(name, '1');
    }
  },
);

test.each([
  ['1000', '500', { priceTo: 'showErrorText' }],
  ['a lot', '500', { priceFrom: 'price_is_no_number' }],
  ['1000', '1.000.000', { priceTo: 'price_is_no_number' }],
  ['1000.5', '1000.5', {}],
])('from %s to %s', async (from, to, errors) => {
  const form = filledForm('59');
  form.type('priceFrom', from);
  form.type('priceTo', to);
  const isSent = Object.keys(errors).length === 0;
  expect([await form.goNext(), form.errors]).toEqual([isSent, errors]);
  expect((await documents.read(`orders/${order.id}`)) !== undefined).toBe(isSent);
  form.type('priceTo', '2000');
  expect(form.errors).toEqual({});
});

test('what was typed is there again, and is stored as the service asks for it', async () => {
  const search = filledForm('59');
  search.type('realtyType', 'A villa');
  search.type('city', ' Riyadh ');
  const division = new NewServiceOrderDetailsScreenProvider(Object.assign(order, { serviceCode: '70' }));
  expect(division.texts).toMatchObject({ city: ' Riyadh ', area: '12', titleDeed: '' });
  for (const name of ['titleDeed', 'floorsNum', 'numberOfUnitsController'] as const) division.type(name, '3');
  expect(await division.goNext()).toBe(true);
  expect(await documents.read(`orders/${order.id}`)).toMatchObject({
    city: 'Riyadh',
    area: 12,
    floorsNum: '3',
    realtyType: '',
    photographyType: '',
  });
});

test('a new place brings its own address and city, the same one keeps what was corrected', () => {
  const place = (latitude: number, address: string) =>
    writePlace(order, { location: new GeoPoint(latitude, 46), address, names: { cityAr: address, cityEn: address } });
  const written = () => [order.locationName, order.city];
  Object.assign(order, { locationPoint: new GeoPoint(24, 46), locationName: 'From the advertisement' });
  place(24.000001, 'Riyadh');
  expect(written()).toEqual(['From the advertisement', 'Riyadh']);
  order.city = 'Corrected';
  place(24, 'Riyadh');
  expect(written()).toEqual(['From the advertisement', 'Corrected']);
  place(21, 'Jeddah');
  expect(written()).toEqual(['Jeddah', 'Jeddah']);
});
