import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { FilledButton } from '../../widgets/buttons/FilledButton.tsx';
import { Form } from '../../widgets/forms/Form.tsx';
import { RoundedTextField } from '../../widgets/forms/RoundedTextField.tsx';
import { Card } from '../../widgets/frames/Card.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';
import styles from './EntryPaymentScreen.module.css';
import type { EntryPaymentScreenProvider } from './EntryPaymentScreenProvider.ts';

export const PromoCode = observer(function PromoCode({ payment }: { payment: EntryPaymentScreenProvider }) {
  return (
    <Card>
      <div className={styles.promoTitle}>
        <h2>{tr('have_promo_code')}</h2>
        {payment.coupon && (
          <p role="status">
            <Icon name="circle-check" /> {tr('code_activated')}
          </p>
        )}
      </div>
      <Form className={styles.promo} onSubmit={payment.checkCode}>
        <RoundedTextField
          placeholder={tr('have_promo_code_hint')}
          value={payment.promoCode}
          onChange={payment.typeCode}
          onBlur={payment.onCodeBlur}
          autoComplete="off"
          autoCapitalize="characters"
          spellCheck={false}
          enterKeyHint="done"
        />
        <FilledButton
          type="submit"
          color="selected"
          textSize={18}
          busy={payment.isCheckingCode}
          disabled={!payment.promoCode.trim()}
        >
          {tr('check')}
        </FilledButton>
      </Form>
    </Card>
  );
});
