import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { FilledButton } from '../../widgets/buttons/FilledButton.tsx';
import { UnfilledButton } from '../../widgets/buttons/UnfilledButton.tsx';
import styles from './ReviewControls.module.css';

interface Props {
  confirm: () => void;
  onRetake: () => void;
  busy?: boolean;
  className?: string;
}

/** Footer below a new photo or video, with buttons to keep it or to go back to the camera. */
export const ReviewControls = observer(function ReviewControls({ confirm, onRetake, busy, className }: Props) {
  return (
    <footer className={clsx(styles.panel, className)}>
      <FilledButton color="title" textSize={22} busy={busy} onClick={confirm}>
        {tr('confirm')}
      </FilledButton>
      <UnfilledButton color="title" disabled={busy} onClick={onRetake}>
        {tr('again')}
      </UnfilledButton>
    </footer>
  );
});
