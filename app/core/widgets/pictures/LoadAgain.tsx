import { observer } from 'mobx-react-lite';
import type { MouseEvent } from 'react';
import { tr } from '../../localization/tr.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { Icon } from '../icons/Icon.tsx';
import styles from './LoadAgain.module.css';

/** In place of a picture or a video that did not come, as large as that. What it lies on or in takes no tap from it. */
export const LoadAgain = observer(function LoadAgain({ onClick }: { onClick: () => void }) {
  function loadAgain(event: MouseEvent) {
    event.stopPropagation();
    onClick();
  }

  return (
    <ButtonFrame className={styles.button} aria-label={tr('reload')} onClick={loadAgain}>
      <Icon name="arrows-rotate" size={24} />
    </ButtonFrame>
  );
});
