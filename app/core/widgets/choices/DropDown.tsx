import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { Icon } from '../icons/Icon.tsx';
import { askForChoice, type ChoiceItem } from './askForChoice.tsx';
import styles from './DropDown.module.css';

interface Props<Value> {
  items: readonly ChoiceItem<Value>[];
  value: Value | undefined;
  onChange: (value: Value) => void;
  /** The text in the field: the label of the selected item, or a placeholder. */
  children: string;
}

/** A field that opens a sheet with its choices. */
export function DropDown<Value extends string | number>({ items, value, onChange, children }: Props<Value>) {
  async function ask() {
    const chosen = await askForChoice(items, value);
    if (chosen !== undefined) onChange(chosen);
  }

  return (
    <ButtonFrame className={styles.field} onClick={ask} aria-haspopup="dialog">
      {children}
      <Icon name="angle-down" color="hint" size={14} />
    </ButtonFrame>
  );
}
