import { asWritten } from '#core/widgets/asWritten.tsx';
import styles from './Paragraph.module.css';

/** A longer text in the advertiser's own words and lines. */
export const Paragraph = ({ children }: { children: string | undefined }) => (
  <p className={styles.text} dir="auto">
    {asWritten(children)}
  </p>
);
