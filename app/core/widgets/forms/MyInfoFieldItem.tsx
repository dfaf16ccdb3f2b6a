import clsx from 'clsx';
import styles from './MyInfoFieldItem.module.css';
import { RoundedTextField, type RoundedTextFieldProps } from './RoundedTextField.tsx';

/** A field with large text for the user's own details. `dir="auto"` keeps the beginning of a long text visible. */
export function MyInfoFieldItem({ className, ...field }: RoundedTextFieldProps) {
  return <RoundedTextField dir="auto" {...field} className={clsx(styles.item, className)} />;
}
