import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { Icon } from '../icons/Icon.tsx';
import { ButtonFrame } from './ButtonFrame.tsx';
import styles from './TopBackButton.module.css';

/** White back arrow at the top of a screen, on the left in English and on the right in Arabic. */
export const TopBackButton = observer(function TopBackButton({ onClick }: { onClick: () => void }) {
  return (
    <ButtonFrame className={styles.back} onClick={onClick} aria-label={tr('back')}>
      <Icon name="arrow-left" size={20} directional />
    </ButtonFrame>
  );
});
