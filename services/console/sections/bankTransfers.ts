// Transfers that people say to have made, to be compared with what has arrived at the bank.

import { faBuildingColumns } from '@fortawesome/free-solid-svg-icons/faBuildingColumns';
import { isUndecided } from '#wire/payments.ts';
import type { Paid } from '../../payments/fees.ts';
import { sumOwed } from '../../payments/prices.ts';
import { endWaiting } from '../../payments/records.ts';
import { settlePayment } from '../../payments/settlement.ts';
import { tellPayer } from '../../payments/tellPayer.ts';
import { transferIn } from '../../payments/underReview.ts';
import type { Transaction } from '../../Services.ts';
import type { News } from '../decided.ts';
import { type Choice, decisions } from '../decisions.tsx';

/** Deals with the payment and notes it on the transfer, both or none, and says so. */
const settled =
  (
    decision: 'accepted' | 'refused',
    deal: (documents: Transaction, payment: Paid) => Promise<void>,
    news: News,
  ): Choice['decide'] =>
  async (services, { path, data }) => {
    const payment = transferIn(path, data);
    const isDecided = await services.documents.transaction(async (documents) => {
      if (!isUndecided((await documents.read(path)) ?? {})) return false;
      await deal(documents, payment);
      await documents.write({ kind: 'update', path, data: { decision } });
      return true;
    });
    if (isDecided) await tellPayer(services, payment, news);
  };

export const bankTransfers = decisions({
  name: 'bank-transfers',
  title: { ar: 'الحوالات البنكية', en: 'Bank transfers' },
  icon: faBuildingColumns,
  collection: 'users/*/bank_transfer',
  order: { key: 'date_time', descending: true },
  views: [
    {
      title: { ar: 'بانتظار المراجعة', en: 'To be checked' },
      holds: {},
      where: `coalesce(data->>'decision', '') NOT IN ('accepted', 'refused')`,
    },
    { title: { ar: 'المقبولة', en: 'Accepted' }, holds: { decision: 'accepted' } },
    { title: { ar: 'المرفوضة', en: 'Refused' }, holds: { decision: 'refused' } },
  ],
  picture: 'voucher_image',
  facts: [
    { key: 'amount', label: { ar: 'المبلغ', en: 'Amount' } },
    { key: 'owed', label: { ar: 'المستحق', en: 'Owed' } },
    { key: 'referenceNum', label: { ar: 'الرقم المرجعي', en: 'Reference' } },
    { key: 'payment_case', label: { ar: 'مقابل', en: 'For' } },
    { key: 'orderRef', label: { ar: 'العنصر', en: 'Item' } },
    { key: 'phone_num', label: { ar: 'الجوال', en: 'Phone' } },
    { key: 'date_time', label: { ar: 'التاريخ', en: 'Date' } },
  ],
  // The payer could have named any sum.
  adds: async ({ documents }, { path, data }) => {
    const owed = isUndecided(data) ? await sumOwed(documents, transferIn(path, data), data.coupon) : undefined;
    return { owed: owed ?? null };
  },
  choices: [
    {
      name: 'accept',
      label: { ar: 'وصل المبلغ', en: 'It has arrived' },
      fits: isUndecided,
      decide: settled('accepted', settlePayment, {
        title: { ar: 'وصلت حوالتك البنكية', en: 'Your bank transfer has arrived' },
        body: { ar: 'تم تسجيل الدفعة، شكرًا لك.', en: 'The payment is settled. Thank you.' },
      }),
    },
    {
      name: 'refuse',
      label: { ar: 'رفض', en: 'Refuse' },
      isHarsh: true,
      fits: isUndecided,
      decide: settled('refused', endWaiting, {
        title: { ar: 'تعذّر تأكيد حوالتك البنكية', en: 'Your bank transfer could not be confirmed' },
        body: {
          ar: 'راجع الرقم المرجعي والإيصال وأرسلهما مرة أخرى.',
          en: 'Check its reference and receipt and send them again.',
        },
      }),
    },
  ],
});
