import { observer } from 'mobx-react-lite';
import { tr } from '../localization/tr.ts';
import styles from './Backdrop.module.css';

interface Props {
  close: () => void;
  /**
   * Whether the content below is not dimmed, so that the user can go on using it. The backdrop then closes its entry as
   * soon as a finger touches it, not only after a complete tap.
   */
  isTransparent?: boolean | undefined;
}

/** Covers the area around a dialog, sheet or menu, and closes it on a tap. */
export const Backdrop = observer(function Backdrop({ close, isTransparent }: Props) {
  return (
    <button
      type="button"
      className={styles.barrier}
      aria-label={tr('close')}
      tabIndex={-1}
      onPointerDown={isTransparent ? () => close() : undefined}
      onClick={() => close()}
    />
  );
});
