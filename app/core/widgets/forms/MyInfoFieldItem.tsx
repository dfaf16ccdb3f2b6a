import clsx from 'clsx';
import styles from './MyInfoFieldItem.module.css';
import { RoundedTextField, type RoundedTextFieldProps } from './RoundedTextField.tsx';

/** A field with large text for the user's own details. */
export function MyInfoFieldItem({ className, ...field }: RoundedTextFieldProps) {
  return <RoundedTextField {...field} className={clsx(styles.item, className)} />;
}
