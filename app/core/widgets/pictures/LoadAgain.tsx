import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { Icon } from '../icons/Icon.tsx';
import styles from './LoadAgain.module.css';

/** In place of a picture or a video that did not come, as large as that. */
export const LoadAgain = observer(function LoadAgain({ onClick }: { onClick: () => void }) {
  return (
    <ButtonFrame className={styles.button} aria-label={tr('reload')} onClick={onClick}>
      <Icon name="arrows-rotate" size={24} />
    </ButtonFrame>
  );
});
