import { expect, test, vi } from 'vitest';
import { identity } from '#platform/identity.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { firstValueOf } from '../data/subscribable.ts';
import type { PaymentMethod } from '../models/PaymentMethod.ts';
import { PaymentRepo } from './PaymentRepo.ts';

const repo = PaymentRepo.instance;

test('a new card is an undefined entry until it is registered; then it can be edited and deleted', async () => {
  const { documents } = await servicesForTests();
  const uid = uniqueId('owner');
  await signInAs(uid);
  await repo.addCreditCardPaymentMethod('tok_1', 'Sara Ahmad');
  const [card] = await documents.query({ collection: `users/${uid}/payment_methods` });
  const path = `${card?.path}`;
  expect(card?.data).toEqual({ gateway: 'checkout', token: 'tok_1', owner_name: 'Sara Ahmad' });
  expect(await firstValueOf(repo.paymentMethodsStream())).toEqual([undefined]);

  const registered = { id: 'src_1', last4: '4242', expiry_month: 7, expiry_year: 2031 };
  await documents.write({ kind: 'update', path, data: registered });
  const [method] = (await firstValueOf(repo.paymentMethodsStream())) as [PaymentMethod];
  Object.assign(method, { ownerName: 'Sara Ali', expiryYear: undefined });
  await repo.updatePaymentMethod({ uid, paymentId: `${method.documentId}`, data: method });
  expect(await documents.read(path)).toEqual({ ...card?.data, ...registered, owner_name: 'Sara Ali' });

  await repo.deletePaymentMethod(uid, `${method.documentId}`);
  expect(await firstValueOf(repo.paymentMethodsStream())).toEqual([]);
});

test('users can pay even if the services cannot check for pending payments', async () => {
  await signInAs(uniqueId('payer'));
  const realFetch = globalThis.fetch;
  const fetchSpy = vi
    .spyOn(globalThis, 'fetch')
    .mockImplementation((url, init) => realFetch(`${url}`.replace(/\w+$/, 'unknown'), init));
  const fee = { orderPath: 'orders/one', paymentCase: 'OrderPrice', originalAmount: 150 } as const;
  expect(await repo.isUnderReview(fee)).toBe(false);
  expect(fetchSpy).toHaveBeenCalledTimes(1);
  fetchSpy.mockRestore();
});

test('a guest has no cards and cannot save one', async () => {
  identity.signOut();
  expect(await firstValueOf(repo.paymentMethodsStream())).toEqual([]);
  await expect(repo.addCreditCardPaymentMethod('tok_1', 'Sara')).rejects.toMatchObject({ code: 'signed-out' });
});
