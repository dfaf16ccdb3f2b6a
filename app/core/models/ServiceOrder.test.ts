import { describe, expect, test } from 'vitest';
import { Timestamp } from '#wire/values.ts';
import { ServiceOrder } from './ServiceOrder.ts';

const time = new Timestamp(1_700_000_000);

describe('ServiceOrder', () => {
  test('writes dates and defaults for a new order', () => {
    const before = Timestamp.now().toMillis();
    const map = new ServiceOrder({ orderType: 'service', userUID: 'u1' }).toMap();
    expect(map).toMatchObject({
      order_status: null,
      order_status_number: 0,
      cancel_date: null,
      is_cash: true,
      is_paid: false,
      offer_price: 0,
      images_urls: null,
      // Fields of other order types are written as null.
      floorsNum: null,
      lessor_type: null,
      user_gov_id: null,
    });
    for (const key of ['date_time', 'finished_time'])
      expect((map[key] as Timestamp).toMillis()).toBeGreaterThanOrEqual(before);
  });

  test('holds the order number without its prefix and stores it with the prefix', () => {
    const order = ServiceOrder.fromMap({ order_number: 'RO0012' });
    expect([order.orderNumber, order.toMap().order_number]).toEqual(['12', 'RO0012']);
    expect(new ServiceOrder({ orderNumber: 'RO0012' }).toMap().order_number).toBe('RO0012');
    expect(ServiceOrder.fromMap({}).orderNumber).toBeUndefined();
  });

  test.each([
    ['4', 4, '4.0'],
    [4, 4, '4.0'],
    ['4.5', 4.5, '4.5'],
    ['abc', 0, '0.0'],
    [null, 0, '0.0'],
  ])('reads the rating %j as %j and writes it as %j', (provider_rating, rating, written) => {
    const order = ServiceOrder.fromMap({ provider_rating });
    expect([order.providerRating, order.toMap().provider_rating]).toEqual([rating, written]);
  });

  test('accepts integers and decimals as prices, and truncates the offer price to whole riyals', () => {
    expect(ServiceOrder.fromMap({ rent_price: 5000, offer_price: -2.5 })).toMatchObject({
      rentPrice: 5000,
      offerPrice: -2,
    });
  });

  test('uses the order date as cancel date if the order was not cancelled', () => {
    expect(ServiceOrder.fromMap({ date_time: time }).cancelDate).toEqual(time);
  });

  test('rejects dates and points in the format of search hits', () => {
    expect(() => ServiceOrder.fromMap({ date_time: { _seconds: 1, _nanoseconds: 0 } })).toThrow('"date_time"');
    expect(() => ServiceOrder.fromMap({ location_point: { _latitude: 1, _longitude: 0 } })).toThrow('"location_point"');
  });

  test('updates the status number together with the status', () => {
    const order = ServiceOrder.fromMap({ date_time: time, order_status: 'draft', order_status_number: 0 });
    expect(order.copy({ orderStatus: 'completed' }).changes()).toEqual({
      order_status: 'completed',
      order_status_number: 5,
    });
    expect(order.copy({ city: 'Riyadh' }).changes()).toEqual({ city: 'Riyadh' });
  });

  test('reports only the changes made after markStored()', () => {
    const order = new ServiceOrder({ orderType: 'cooperation', orderNumber: 'RO0012' });
    order.markStored();
    order.isPaid = true;
    expect(order.changes()).toEqual({ is_paid: true });
  });
});
