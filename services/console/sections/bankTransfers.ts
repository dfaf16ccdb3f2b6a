// Transfers that people say to have made, to be compared with what has arrived at the bank.

import { faBuildingColumns } from '@fortawesome/free-solid-svg-icons/faBuildingColumns';
import { type Path, ServiceError } from '#wire/documents.ts';
import type { StoredMap } from '#wire/values.ts';
import { paymentOf } from '../../afterWrites/bankTransfers.ts';
import { type Payment, setPaymentPending, settlePayment } from '../../payments.ts';
import type { Services } from '../../Services.ts';
import { type Concerned, decided, type News } from '../decided.ts';
import { type Choice, decisions } from '../decisions.tsx';

/** The screens on which a person sees what was paid for; the other things have none of their own. */
const screens: Record<string, string> = {
  campaigns: '/campaign_details_screen',
  orders: '/order_details_screen',
};

const payerIn = (path: Path) => path.split('/')[1] ?? '';

const isWaiting = ({ decision }: StoredMap) => !decision;

const payer: Concerned = ({ path, data }) => {
  const [collection = '', id] = `${data.orderRef}`.split('/');
  const screen = screens[collection];
  return { uid: payerIn(path), action: screen && `${screen}?id=${id}` };
};

/** Deals with the payment, and notes it on the transfer. */
const settled =
  (
    decision: 'accepted' | 'refused',
    deal: (services: Services, payment: Payment) => Promise<void>,
    news: News,
  ): Choice['decide'] =>
  async (services, transfer, written) => {
    await deal(services, paymentOf(payerIn(transfer.path), transfer.data));
    await decided(payer, { decision }, news)(services, transfer, written);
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
      decide: settled('accepted', settlePayment, {
        title: { ar: 'وصلت حوالتك البنكية', en: 'Your bank transfer has arrived' },
        body: { ar: 'تم تسجيل الدفعة، شكرًا لك.', en: 'The payment is settled. Thank you.' },
      }),
    },
    {
      name: 'refuse',
      label: { ar: 'رفض', en: 'Refuse' },
      isHarsh: true,
      fits: isWaiting,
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

/** A transfer for what does not exist can still be refused. */
async function endWaiting(services: Services, payment: Payment): Promise<void> {
  await setPaymentPending(services, payment, false).catch((error) => {
    if (!(error instanceof ServiceError && error.code === 'missing')) throw error;
  });
}
