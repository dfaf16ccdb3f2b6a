import clsx from 'clsx';
import styles from './MyInfoFieldItem.module.css';
import { RoundedTextField, type RoundedTextFieldProps } from './RoundedTextField.tsx';

/** One line of a person's own details: large, and always written from left to right. */
export function MyInfoFieldItem({ className, ...field }: RoundedTextFieldProps) {
  return <RoundedTextField dir="ltr" {...field} className={clsx(styles.item, className)} />;
}
