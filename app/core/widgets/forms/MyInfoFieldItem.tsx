import clsx from 'clsx';
import styles from './MyInfoFieldItem.module.css';
import { RoundedTextField, type RoundedTextFieldProps } from './RoundedTextField.tsx';

/** One line of a person's own details, in large letters. One that is too long for it shows its first words. */
export function MyInfoFieldItem({ className, ...field }: RoundedTextFieldProps) {
  return <RoundedTextField dir="auto" {...field} className={clsx(styles.item, className)} />;
}
