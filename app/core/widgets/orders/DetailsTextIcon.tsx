import { Icon } from '../icons/Icon.tsx';
import type { IconName } from '../icons/icons.ts';
import { isolatePhoneNumbers } from '../isolatePhoneNumbers.tsx';
import styles from './DetailsTextIcon.module.css';

/** One detail of an order, such as its location. Renders nothing without a text. */
export function DetailsTextIcon({ icon, text }: { icon: IconName; text: string | undefined }) {
  if (!text) return null;
  return (
    <p className={styles.fact}>
      <Icon name={icon} color="hint" size={13} />
      <span dir="auto">{isolatePhoneNumbers(text)}</span>
    </p>
  );
}
