import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import styles from './EntryFeesItem.module.css';

interface Props {
  title: string;
  subtitle: string;
  value: string | number;
}

/** Card that shows a price in large text. */
export function EntryFeesItem({ title, subtitle, value }: Props) {
  return (
    <RoundedContainer className={styles.card}>
      <h2>{title}</h2>
      <p>{subtitle}</p>
      <strong>{value}</strong>
    </RoundedContainer>
  );
}
