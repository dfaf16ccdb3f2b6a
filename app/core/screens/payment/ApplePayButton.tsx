import applePay from '../../theme/art/stand-ins/apple-pay.svg';
import { ButtonFrame } from '../../widgets/buttons/ButtonFrame.tsx';
import styles from './EntryPaymentScreen.module.css';

export function ApplePayButton(button: { disabled: boolean; onClick: () => void }) {
  return (
    <div className={styles.applePay}>
      <ButtonFrame aria-label="Apple Pay" {...button}>
        <img src={applePay} alt="" />
      </ButtonFrame>
    </div>
  );
}
