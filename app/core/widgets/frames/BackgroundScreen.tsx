import type { ReactNode } from 'react';
import town from '../../theme/art/backgrounds/header-band.svg';
import titleBar from '../../theme/art/backgrounds/title-bar.svg';
import styles from './BackgroundScreen.module.css';

interface Props {
  /** How far down the page begins, in units of the design. The picture ends 20 units below that, behind the page. */
  imageHeight: number;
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
  image = imageHeight < 100 ? titleBar : town,
  header,
  children,
  footer,
}: Props) {
  return (
    <div className={styles.screen} style={{ '--header': `${imageHeight / 10}rem` }}>
      <div className={styles.picture}>
        <img src={image} alt="" />
      </div>
      <div className={styles.header}>{header}</div>
      <div className={styles.page}>
        {/* The end of the picture scrolls with the page, or it would show between the cards that pass over it. */}
        <div className={styles.pictureEnd}>
          <img src={image} alt="" />
        </div>
        {children}
      </div>
      {footer}
    </div>
  );
}
