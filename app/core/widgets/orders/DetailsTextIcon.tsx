import { asWritten } from '../asWritten.tsx';
import { Icon } from '../icons/Icon.tsx';
import type { IconName } from '../icons/icons.ts';
import styles from './DetailsTextIcon.module.css';

/** One detail of an order, such as its location. Renders nothing without a text. */
export function DetailsTextIcon({ icon, text }: { icon: IconName; text: string | undefined }) {
  if (!text) return null;
  return (
    <p className={styles.fact}>
      <Icon name={icon} color="hint" size={13} />
      <span dir="auto">{asWritten(text)}</span>
    </p>
  );
}
