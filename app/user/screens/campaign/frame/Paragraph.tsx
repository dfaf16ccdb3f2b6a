import { isolatePhoneNumbers } from '#core/widgets/isolatePhoneNumbers.tsx';
import styles from './Paragraph.module.css';

/** A longer text as the advertiser wrote it, including line breaks. */
export const Paragraph = ({ children }: { children: string | undefined }) => (
  <p className={styles.text} dir="auto">
    {isolatePhoneNumbers(children)}
  </p>
);
