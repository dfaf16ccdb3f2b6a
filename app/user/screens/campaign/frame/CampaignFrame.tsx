import type { ReactNode } from 'react';
import styles from './CampaignFrame.module.css';

interface Props {
  /** The upper part, which runs under the phone's own bar. */
  media: ReactNode;
  /** What lies over it. */
  buttons: ReactNode;
  /** The sections, on white. */
  children: ReactNode;
  /** Below them, as wide as the screen. */
  end?: ReactNode;
  /** Stays at the lower edge. */
  footer?: ReactNode;
}

/** How the page of a campaign is laid out, whether it is stored or about to be. */
export function CampaignFrame({ media, buttons, children, end, footer }: Props) {
  return (
    <div className={styles.screen}>
      <div className={styles.page}>
        <div className={styles.media}>
          {media}
          {buttons}
        </div>
        <div className={styles.panel}>{children}</div>
        {end}
      </div>
      {footer}
    </div>
  );
}
