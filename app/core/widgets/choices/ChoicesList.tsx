import clsx from 'clsx';
import { Icon } from '../icons/Icon.tsx';
import styles from './ChoicesList.module.css';

interface Props<Value> {
  items: readonly { value: Value; label: string }[];
  value: Value | undefined;
  onChange: (value: Value) => void;
  className?: string;
}

/** Vertical list in which one item can be selected. */
export function ChoicesList<Value extends string | number>({ items, value, onChange, className }: Props<Value>) {
  return (
    <ul className={clsx(styles.list, className)}>
      {items.map((item) => (
        <li key={item.value}>
          <button type="button" aria-pressed={item.value === value} onClick={() => onChange(item.value)}>
            {item.label}
            {item.value === value && <Icon name="check" size={11} className={styles.badge} />}
          </button>
        </li>
      ))}
    </ul>
  );
}
