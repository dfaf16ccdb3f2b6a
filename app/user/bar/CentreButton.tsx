import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import styles from './CentreButton.module.css';

interface Props {
  isOpen: boolean;
  onClick: () => void;
}

/** Hexagonal button that opens and closes the services menu. Its plus sign becomes a cross while the menu is open. */
export const CentreButton = observer(function CentreButton({ isOpen, onClick }: Props) {
  return (
    <button
      type="button"
      className={styles.button}
      aria-label={tr('services_menu')}
      aria-expanded={isOpen}
      onClick={onClick}
    >
      <svg viewBox="0 0 70 70" aria-hidden="true">
        <path d="M32 2.73a6 6 0 0 1 6 0l23.44 13.54a6 6 0 0 1 3 5.19v27.08a6 6 0 0 1-3 5.19L38 67.27a6 6 0 0 1-6 0L8.56 53.73a6 6 0 0 1-3-5.19V21.46a6 6 0 0 1 3-5.19z" />
        <path className={styles.plus} d="M35 24v22M24 35h22" />
      </svg>
    </button>
  );
});
