import { Icon } from '../icons/Icon.tsx';
import styles from './RadioChoicesList.module.css';

interface Props<Value> {
  items: readonly {
    value: Value;
    /** Read by screen readers, and shown if there is no picture. */
    label: string;
    /** URL of the picture. */
    imagePath?: string;
  }[];
  value: Value | undefined;
  onChange: (value: Value) => void;
}

/** Selects one of a few items, which are shown side by side as pictures with a check mark below. */
export function RadioChoicesList<Value extends string | number>({ items, value, onChange }: Props<Value>) {
  return (
    <div className={styles.row}>
      {items.map((item) => (
        <button key={item.value} type="button" aria-pressed={item.value === value} onClick={() => onChange(item.value)}>
          {item.imagePath ? <img src={item.imagePath} alt={item.label} /> : item.label}
          <Icon name="check" size={11} className={styles.mark} />
        </button>
      ))}
    </div>
  );
}
