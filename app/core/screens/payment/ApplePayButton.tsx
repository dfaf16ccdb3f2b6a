import applePay from '../../theme/art/stand-ins/apple-pay.svg';
import { ButtonFrame } from '../../widgets/buttons/ButtonFrame.tsx';
import styles from './EntryPaymentScreen.module.css';

export function ApplePayButton({ onClick }: { onClick: () => void }) {
  return (
    <ButtonFrame className={styles.applePay} aria-label="Apple Pay" onClick={onClick}>
      <img src={applePay} alt="" />
    </ButtonFrame>
  );
}
