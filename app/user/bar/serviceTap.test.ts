import { expect, test } from 'vitest';
import { AppUser } from '#core/models/AppUser.ts';
import { Service } from '#core/models/Service.ts';
import type { StoredMap } from '#wire/values.ts';
import { serviceTap } from './serviceTap.ts';

const service = (map: StoredMap) => Service.fromMap({ code: '20', order_type: 'service', ...map }, 'some');
const person = (openOrders?: number) =>
  AppUser.fromMap({ uid: 'sara', ...(openOrders && { orders_count: openOrders }) });
const general = service({});
const valuation = service({ code: '576' });
const photography = service({ code: '1000' });
const funding = service({ order_type: 'funding' });

test.each([
  ['a general service', general, person(), '/NewServiceOrderTypeScreen'],
  ['a general service, one order below the limit', general, person(1), '/NewServiceOrderTypeScreen'],
  ['a general service, at the limit', general, person(2), 'limit'],
  ['a general service, as a guest', general, undefined, 'signIn'],
  ['valuation', valuation, person(), 'location'],
  ['valuation, at the limit', valuation, person(2), 'limit'],
  ['photography, beyond the limit', photography, person(9), 'location'],
  ['photography, as a guest', photography, undefined, 'signIn'],
  ['cooperation', service({ order_type: 'cooperation' }), person(9), '/NewCooperationOrderTypeScreen'],
  ['notarization', service({ order_type: 'notarization' }), person(9), '/NewNotarizationOrderTypeScreen'],
  ['funding', funding, person(9), '/NewFundingOrderVirtualScreen'],
  ['funding, as a guest, whom the screen asks', funding, undefined, '/NewFundingOrderVirtualScreen'],
  ['a kind that this app does not know', service({ order_type: 'moving' }), person(), 'nothing'],
])('%s', (_case, tapped, user, leadsTo) => {
  const tap = serviceTap(tapped, user, 2);
  expect(tap.leadsTo === 'screen' ? tap.name : tap.leadsTo).toBe(leadsTo);
});

test.each([
  ['photography', { code: '1000' }, { price_type: null, price_type_value: null }],
  ['valuation', { code: '576' }, { price_type: 'percentage', price_type_value: 2.5 }],
])('an order of %s begins with what the tapped row says', (_name, code, priceType) => {
  const more = { is_local: true, is_cash: false, price_from: 350, price_type: 'percentage', price_type_value: 2.5 };
  const tap = serviceTap(service({ ...code, ...more }), person(), 2);
  expect(tap.leadsTo === 'location' && tap.order.toMap()).toMatchObject({
    order_type: 'service',
    user_uid: 'sara',
    service_code: code.code,
    is_local: true,
    is_cash: false,
    offer_price: 350,
    ...priceType,
  });
});
