import { describe, expect, test } from 'vitest';
import { Timestamp } from '#wire/values.ts';
import { ServiceOrder } from './ServiceOrder.ts';

const time = new Timestamp(1_700_000_000);

describe('an order', () => {
  test('made and stored at once has its dates and defaults', () => {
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
      // What only other kinds of order ask for has its key too.
      floorsNum: null,
      lessor_type: null,
      user_gov_id: null,
    });
    for (const key of ['date_time', 'finished_time'])
      expect((map[key] as Timestamp).toMillis()).toBeGreaterThanOrEqual(before);
  });

  test('shows its number without the prefix and keeps it in the document', () => {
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
  ])('reads the rating %j, and writes it with a decimal', (provider_rating, rating, written) => {
    const order = ServiceOrder.fromMap({ provider_rating });
    expect([order.providerRating, order.toMap().provider_rating]).toEqual([rating, written]);
  });

  test('reads whole and real numbers alike, and its price in whole riyals', () => {
    expect(ServiceOrder.fromMap({ rent_price: 5000, offer_price: -2.5 })).toMatchObject({
      rentPrice: 5000,
      offerPrice: -2,
    });
  });

  test('that nobody cancelled has its own date as the cancelling one', () => {
    expect(ServiceOrder.fromMap({ date_time: time }).cancelDate).toEqual(time);
  });

  test('takes no dates and points of search hits', () => {
    expect(() => ServiceOrder.fromMap({ date_time: { _seconds: 1, _nanoseconds: 0 } })).toThrow('"date_time"');
    expect(() => ServiceOrder.fromMap({ location_point: { _latitude: 1, _longitude: 0 } })).toThrow('"location_point"');
  });

  test('changes the number of its status with the status', () => {
    const order = ServiceOrder.fromMap({ date_time: time, order_status: 'draft', order_status_number: 0 });
    expect(order.copy({ orderStatus: 'completed' }).changes()).toEqual({
      order_status: 'completed',
      order_status_number: 5,
    });
    expect(order.copy({ city: 'Riyadh' }).changes()).toEqual({ city: 'Riyadh' });
  });

  test('that was just stored has no changes but the later ones', () => {
    const order = new ServiceOrder({ orderType: 'cooperation', orderNumber: 'RO0012' });
    order.remember();
    order.isPaid = true;
    expect(order.changes()).toEqual({ is_paid: true });
  });
});
