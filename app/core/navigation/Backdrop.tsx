import { observer } from 'mobx-react-lite';
import { tr } from '../localization/tr.ts';
import styles from './Backdrop.module.css';

interface Props {
  close: () => void;
  /**
   * Whether the content below is not dimmed. The backdrop then closes as soon as it is touched, so that the user can
   * continue with that content.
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
