import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { ButtonFrame, type ButtonFrameProps } from '../../widgets/buttons/ButtonFrame.tsx';
import styles from './DoneButton.module.css';

/** The "Done" button in the title bar of an editor. */
export const DoneButton = observer(function DoneButton(button: ButtonFrameProps) {
  return (
    <ButtonFrame {...button} className={styles.done}>
      {tr('done')}
    </ButtonFrame>
  );
});
