import { Icon } from '../icons/Icon.tsx';
import styles from './RadioChoicesList.module.css';

interface Props<Value> {
  items: readonly {
    value: Value;
    /** What a screen reader says, and what shows where there is no picture. */
    label: string;
    /** The address of a picture. */
    imagePath?: string;
  }[];
  value: Value | undefined;
  onChange: (value: Value) => void;
}

/** One choice of a few, side by side, each a picture above its mark. */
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
