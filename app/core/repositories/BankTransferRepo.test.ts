import { expect, test } from 'vitest';
import { serviceAddress } from '#platform/address.ts';
import { identity } from '#platform/identity.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { BankTransfer } from '../models/BankTransfer.ts';
import { BankAccountRepo } from './BankAccountRepo.ts';
import { BankTransferRepo } from './BankTransferRepo.ts';

const repo = BankTransferRepo.instance;
const services = await servicesForTests();

const transferFor = (orderRef: string) =>
  new BankTransfer({ orderRef, paymentCase: 'OrderPrice', amount: 249, receiptImage: new File(['receipt'], 'r.jpg') });

test('a transfer is stored with its receipt, and the order it pays for becomes pending', async () => {
  const uid = uniqueId('payer');
  const order = `orders/${uniqueId('order')}`;
  await services.documents.write({ kind: 'replace', path: order, data: { user_uid: uid, is_cash: true } });
  await signInAs(uid);
  const transfer = transferFor(order);
  expect(await repo.createNewBankTransfer(transfer)).toBe(true);

  const stored = await services.documents.read(`users/${uid}/bank_transfer/${transfer.id}`);
  expect(stored).toMatchObject({ id: transfer.id, voucher_image: transfer.voucherImage, amount: 249, currency: 'SAR' });
  expect(await (await fetch(serviceAddress(`${transfer.voucherImage}`))).text()).toBe('receipt');
  expect(decodeURIComponent(`${transfer.voucherImage}`)).toContain(`users/${uid}/bank_transfer/${transfer.id}/images/`);
  await services.documents.settled();
  expect(await services.documents.read(order)).toMatchObject({ is_pending: true });
});

test('nothing is stored for a guest or without a receipt', async () => {
  const uid = uniqueId('payer');
  await signInAs(uid);
  const bare = new BankTransfer({ orderRef: 'orders/one' });
  expect(await repo.createNewBankTransfer(bare)).toBe(false);
  identity.signOut();
  const transfer = transferFor('orders/one');
  expect(await repo.createNewBankTransfer(transfer)).toBe(false);
  expect([bare.id, transfer.id]).toEqual([undefined, undefined]);
  expect(await services.documents.query({ collection: `users/${uid}/bank_transfer` })).toEqual([]);
});

test('a guest can read the bank accounts, including one without a stored id', async () => {
  const id = uniqueId('account');
  await services.documents.write({ kind: 'replace', path: `bank_account/${id}`, data: { iban_num: 'SA03' } });
  const accounts = await BankAccountRepo.instance.getBankAccounts();
  expect(accounts).toContainEqual(expect.objectContaining({ id, ibanNum: 'SA03' }));
});
