import { expect, test } from 'vitest';
import { type StoredMap, Timestamp } from '#wire/values.ts';
import { BankTransfer } from './BankTransfer.ts';
import { FinancialMovement } from './FinancialMovement.ts';
import { PaymentMethod } from './PaymentMethod.ts';

test('FinancialMovement accepts prices stored as text and rejects invalid ones', () => {
  const movement = FinancialMovement.fromMap({ item_price: '150.5', item_number: 12, payment_case: 'Rent' }, 'f1');
  expect(movement).toMatchObject({
    id: 'f1',
    itemPrice: 150.5,
    itemNumber: '12',
    isPaid: false,
    isPending: false,
  });
  expect(movement.dateTime).toBeInstanceOf(Timestamp);
  expect(movement.toMap()).toMatchObject({ payment_case: 'null', id: 'f1' });
  expect(() => FinancialMovement.fromMap({ commission: 'much' })).toThrow('"commission"');
});

test('BankTransfer defaults to Saudi riyals and the current time', () => {
  expect(new BankTransfer().toMap()).toMatchObject({
    currency: 'SAR',
    payment_typ1: 'null',
    date_time: expect.any(Timestamp),
  });
});

test('PaymentMethod is complete once it can be used to pay', () => {
  const card = { gateway: 'checkout', owner_name: 'SARA', bin: '424242', last4: '1111', scheme: 'Mada' };
  const read = (map: StoredMap) => PaymentMethod.fromMap(map, 'p1');
  expect(read(card)).toMatchObject({ documentId: 'p1', isComplete: false });
  expect(read({ ...card, id: 'src_1' })).toMatchObject({
    isComplete: true,
    id: 'src_1',
    displayNumber: '1111***********424242',
    numberOnCard: '4242 42** **** 1111',
    logo: 'mada',
  });
  expect(read({ gateway: 'stc_pay', mobile: '0500000001' })).toMatchObject({
    isComplete: true,
    id: '0500000001',
    displayNumber: '0500000001',
    numberOnCard: '0500000001',
    logo: 'stc_pay',
  });
  expect(read({ gateway: 'other', id: 'src_1' }).isComplete).toBe(false);
});
