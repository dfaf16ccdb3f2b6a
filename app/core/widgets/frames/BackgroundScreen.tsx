import type { ReactNode } from 'react';
import town from '../../theme/art/backgrounds/header-band.svg';
import titleBar from '../../theme/art/backgrounds/title-bar.svg';
import styles from './BackgroundScreen.module.css';

interface Props {
  /** Height of the header in tenths of a rem. The page begins below it. */
  imageHeight: number;
  /** How far the picture continues behind the page, in tenths of a rem. */
  imageOverlap?: number;
  /**
   * Whether `children` contains several pages that scroll separately. Each page must then begin with its own
   * `BackgroundImageEnd`.
   */
  hasScrollingPages?: boolean;
  /**
   * URL of the header's picture. The default picture shows a town at night. Headers that are less than 10rem high use a
   * fainter version of it.
   */
  image?: string;
  /** Shown on top of the picture. */
  header?: ReactNode;
  /** The scrollable page below the header. */
  children?: ReactNode;
  /** Always visible at the bottom of the screen. */
  footer?: ReactNode;
}

/** The layout of most screens: a picture at the top, and below it the page on a light grey background. */
export function BackgroundScreen({
  imageHeight,
  imageOverlap = 20,
  hasScrollingPages = false,
  image = imageHeight < 100 ? titleBar : town,
  header,
  children,
  footer,
}: Props) {
  return (
    <div className={styles.screen} style={{ '--header': `${imageHeight / 10}rem`, '--end': `${imageOverlap / 10}rem` }}>
      <div className={styles.picture}>
        <img src={image} alt="" />
      </div>
      <div className={styles.header}>{header}</div>
      <div className={styles.page}>
        {!hasScrollingPages && <BackgroundImageEnd image={image} />}
        {children}
      </div>
      {footer}
    </div>
  );
}

/**
 * The lower end of the header's picture, which lies behind the top of the page and scrolls with it. If the picture
 * stayed in place, it would be visible in the gaps between the cards that move past it.
 */
export function BackgroundImageEnd({ image = town }: { image?: string }) {
  return (
    <div className={styles.pictureEnd}>
      <img src={image} alt="" />
    </div>
  );
}
