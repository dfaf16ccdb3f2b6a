// Transfers that people say to have made, to be compared with what has arrived at the bank.

import { faBuildingColumns } from '@fortawesome/free-solid-svg-icons/faBuildingColumns';
import { ServiceError } from '#wire/documents.ts';
import type { StoredMap } from '#wire/values.ts';
import { paymentOf } from '../../afterWrites/bankTransfers.ts';
import { type Notice, notify } from '../../notify.ts';
import { type Payment, setPaymentPending, settlePayment } from '../../payments.ts';
import type { Services } from '../../Services.ts';
import { type Choice, decisions } from '../decisions.tsx';

/** The screens on which a person sees what was paid for; the other things have none of their own. */
const screens: Record<string, string> = {
  campaigns: '/campaign_details_screen',
  orders: '/order_details_screen',
};

const isWaiting = ({ decision }: StoredMap) => !decision;

/** Deals with the payment, notes it on the transfer, and tells the person. */
const decided =
  (
    decision: 'accepted' | 'refused',
    deal: (services: Services, payment: Payment) => Promise<void>,
    notice: Pick<Notice, 'title' | 'body'>,
  ): Choice['decide'] =>
  async (services, { path, data }) => {
    const [, uid = ''] = path.split('/');
    const payment = paymentOf(uid, data);
    await deal(services, payment);
    await services.documents.write({ kind: 'update', path, data: { decision } });
    const [collection = '', id] = payment.item.split('/');
    const screen = screens[collection];
    await notify(services, uid, { ...notice, ...(screen && { action: `${screen}?id=${id}` }) });
  };

export const bankTransfers = decisions({
  name: 'bank-transfers',
  title: { ar: 'الحوالات البنكية', en: 'Bank transfers' },
  icon: faBuildingColumns,
  collection: 'users/*/bank_transfer',
  order: { key: 'date_time', descending: true },
  views: [
    { title: { ar: 'بانتظار المراجعة', en: 'To be checked' }, holds: {}, where: `data->>'decision' IS NULL` },
    { title: { ar: 'المقبولة', en: 'Accepted' }, holds: { decision: 'accepted' } },
    { title: { ar: 'المرفوضة', en: 'Refused' }, holds: { decision: 'refused' } },
  ],
  picture: 'voucher_image',
  facts: [
    { key: 'amount', label: { ar: 'المبلغ', en: 'Amount' } },
    { key: 'referenceNum', label: { ar: 'الرقم المرجعي', en: 'Reference' } },
    { key: 'payment_case', label: { ar: 'مقابل', en: 'For' } },
    { key: 'orderRef', label: { ar: 'العنصر', en: 'Item' } },
    { key: 'phone_num', label: { ar: 'الجوال', en: 'Phone' } },
    { key: 'date_time', label: { ar: 'التاريخ', en: 'Date' } },
  ],
  choices: [
    {
      name: 'accept',
      label: { ar: 'وصل المبلغ', en: 'It has arrived' },
      fits: isWaiting,
      decide: decided('accepted', settlePayment, {
        title: { ar: 'وصلت حوالتك البنكية', en: 'Your bank transfer has arrived' },
        body: { ar: 'تم تسجيل الدفعة، شكرًا لك.', en: 'The payment is settled. Thank you.' },
      }),
    },
    {
      name: 'refuse',
      label: { ar: 'رفض', en: 'Refuse' },
      isHarsh: true,
      fits: isWaiting,
      decide: decided('refused', endWaiting, {
        title: { ar: 'تعذّر تأكيد حوالتك البنكية', en: 'Your bank transfer could not be confirmed' },
        body: {
          ar: 'راجع الرقم المرجعي والإيصال وأرسلهما مرة أخرى.',
          en: 'Check its reference and receipt and send them again.',
        },
      }),
    },
  ],
});

/** A transfer for what does not exist can still be refused. */
async function endWaiting(services: Services, payment: Payment): Promise<void> {
  await setPaymentPending(services, payment, false).catch((error) => {
    if (!(error instanceof ServiceError && error.code === 'missing')) throw error;
  });
}
