import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { isArabic } from '../../localization/language.ts';
import { formatAmount } from '../../localization/numbers.ts';
import { invoiceText } from '../../localization/riyals.ts';
import { tr } from '../../localization/tr.ts';
import { Card } from '../../widgets/frames/Card.tsx';
import type { EntryPaymentScreenProvider } from './EntryPaymentScreenProvider.ts';
import styles from './PaymentFeesMountItem.module.css';

/** The invoice for a fee: price, tax, discount, and the amount to pay. */
export const PaymentFeesMountItem = observer(function PaymentFeesMountItem({
  payment,
}: {
  payment: EntryPaymentScreenProvider;
}) {
  const { fee, tax, finalAmount, discount } = payment;
  const currency = tr('rial_short');
  const hasDiscount = discount !== undefined;
  return (
    <Card title={tr(fee.paymentCase)} className={styles.card}>
      <div className={styles.total}>
        <h2>{tr('total_invoice')}</h2>
        {hasDiscount && <s>{invoiceText(fee.amount)}</s>}
        <p className={styles.sum}>
          {formatAmount(finalAmount)}
          <small>{currency}</small>
        </p>
        <p className={clsx(styles.label, hasDiscount && styles.discounted)}>
          {hasDiscount ? `${discountText(payment)} ${tr('discount_of_invoice')}` : tr('wish_day')}
        </p>
      </div>
      <ul className={styles.parts}>
        <li>
          {tr('service_mount')}
          <span>{invoiceText(fee.amount)}</span>
        </li>
        <li>
          {tr('tax')}
          <span>
            {tax} {currency}
          </span>
        </li>
      </ul>
    </Card>
  );
});

function discountText({ coupon, discount = 0 }: EntryPaymentScreenProvider): string {
  if (coupon?.couponType !== 'percentage') return invoiceText(discount);
  return isArabic() ? `%${coupon.couponAmount}` : `${coupon.couponAmount}%`;
}
