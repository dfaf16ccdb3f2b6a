import type { ReactNode } from 'react';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import styles from './ActionTile.module.css';

interface Props {
  picture: ReactNode;
  label: string;
  /** The picture alone says it. */
  isLabelHidden?: boolean;
  onClick: () => unknown;
}

/** One of several things to do, in an `ActionTiles`. */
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

/** A row that runs out of the page where there are more than fit. */
export const ActionTiles = ({ children }: { children: ReactNode }) => <div className={styles.row}>{children}</div>;
