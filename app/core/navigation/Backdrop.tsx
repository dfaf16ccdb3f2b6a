import { observer } from 'mobx-react-lite';
import { tr } from '../localization/tr.ts';
import styles from './Backdrop.module.css';

interface Props {
  close: () => void;
  /**
   * Calls `close` on any touch, not only on a tap. Set this if the content below is not dimmed, because users may try
   * to scroll that content.
   */
  closesOnAnyTouch?: boolean | undefined;
}

/** Covers the area around a dialog, sheet or menu, and closes it on a tap. */
export const Backdrop = observer(function Backdrop({ close, closesOnAnyTouch }: Props) {
  return (
    <button
      type="button"
      className={styles.barrier}
      aria-label={tr('close')}
      tabIndex={-1}
      onPointerDown={closesOnAnyTouch ? () => close() : undefined}
      onClick={() => close()}
    />
  );
});
