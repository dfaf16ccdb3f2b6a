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

/** Lets the user select one of a few pictures. The check mark below the selected picture is highlighted. */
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
