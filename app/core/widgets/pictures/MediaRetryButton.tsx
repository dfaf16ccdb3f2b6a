import { observer } from 'mobx-react-lite';
import type { MouseEvent } from 'react';
import { tr } from '../../localization/tr.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { Icon } from '../icons/Icon.tsx';
import styles from './MediaRetryButton.module.css';

/** Retry button in place of a picture or video that failed to load. Elements around it do not receive its taps. */
export const MediaRetryButton = observer(function MediaRetryButton({ onClick }: { onClick: () => void }) {
  function handleClick(event: MouseEvent) {
    event.stopPropagation();
    onClick();
  }

  return (
    <ButtonFrame className={styles.button} aria-label={tr('reload')} onClick={handleClick}>
      <Icon name="arrows-rotate" size={24} />
    </ButtonFrame>
  );
});
