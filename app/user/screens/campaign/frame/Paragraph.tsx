import { asWritten } from '#core/widgets/asWritten.tsx';
import styles from './Paragraph.module.css';

/** A longer text as the advertiser wrote it, including line breaks. */
export const Paragraph = ({ children }: { children: string | undefined }) => (
  <p className={styles.text} dir="auto">
    {asWritten(children)}
  </p>
);
