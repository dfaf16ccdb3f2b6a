import type { ReactNode } from 'react';
import town from '../../theme/art/backgrounds/header-band.svg';
import titleBar from '../../theme/art/backgrounds/title-bar.svg';
import styles from './BackgroundScreen.module.css';

interface Props {
  /** How far down the page begins, in units of the design. */
  imageHeight: number;
  /** How far the picture goes on from there, behind the page. */
  imageEnd?: number;
  /** Whether the page is made of several that scroll by themselves. Each begins with a `PictureEnd` then. */
  hasPages?: boolean;
  /** Without one, the town by night, which keeps in the background where there is little room. */
  image?: string;
  /** On the picture. */
  header?: ReactNode;
  /** The page. It scrolls under the header. */
  children?: ReactNode;
  /** Stays at the lower edge. */
  footer?: ReactNode;
}

/** The frame of most screens: a picture at the top, the page on light grey below. */
export function BackgroundScreen({
  imageHeight,
  imageEnd = 20,
  hasPages = false,
  image = imageHeight < 100 ? titleBar : town,
  header,
  children,
  footer,
}: Props) {
  return (
    <div className={styles.screen} style={{ '--header': `${imageHeight / 10}rem`, '--end': `${imageEnd / 10}rem` }}>
      <div className={styles.picture}>
        <img src={image} alt="" />
      </div>
      <div className={styles.header}>{header}</div>
      <div className={styles.page}>
        {!hasPages && <PictureEnd image={image} />}
        {children}
      </div>
      {footer}
    </div>
  );
}

/** The end of the picture scrolls with the page, or it would show between the cards that pass over it. */
export function PictureEnd({ image = town }: { image?: string }) {
  return (
    <div className={styles.pictureEnd}>
      <img src={image} alt="" />
    </div>
  );
}
