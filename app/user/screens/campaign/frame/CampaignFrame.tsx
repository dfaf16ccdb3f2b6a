import type { ReactNode } from 'react';
import styles from './CampaignFrame.module.css';

interface Props {
  /** The upper part of the page. It extends behind the phone's status bar. */
  media: ReactNode;
  /** Overlaid on the media. */
  buttons: ReactNode;
  /** The sections of the page, on a white background. */
  children: ReactNode;
  /** Content below the sections, as wide as the screen. */
  end?: ReactNode;
  /** Fixed at the lower edge of the screen. */
  footer?: ReactNode;
}

/** Layout of an advertisement's page and of its preview before publishing. */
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
