import type { ReactNode } from 'react';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import styles from './ActionTile.module.css';

interface Props {
  picture: ReactNode;
  label: string;
  /** Shows only the picture. The label is still available to screen readers. */
  isLabelHidden?: boolean;
  onClick: () => unknown;
}

/** Button with a picture and a label, for use in `ActionTiles`. */
export function ActionTile({ picture, label, isLabelHidden = false, onClick }: Props) {
  return (
    <ButtonFrame className={styles.tile} aria-label={label} onClick={onClick}>
      <span className={styles.face}>
        <span className={styles.picture}>{picture}</span>
        {!isLabelHidden && label}
      </span>
    </ButtonFrame>
  );
}

/** A row of tiles. It scrolls sideways if the tiles do not fit. */
export const ActionTiles = ({ children }: { children: ReactNode }) => <div className={styles.row}>{children}</div>;
