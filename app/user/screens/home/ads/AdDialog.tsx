import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { tr } from '#core/localization/tr.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import styles from './AdDialog.module.css';

/** A paid ad with a close button below it. */
export const AdDialog = observer(function AdDialog({
  canClose = true,
  children,
}: {
  canClose?: boolean;
  children: ReactNode;
}) {
  const dialog = useEntry();
  return (
    <div className={styles.ad}>
      {children}
      {canClose && (
        <ButtonFrame className={styles.close} aria-label={tr('close')} onClick={() => dialog.close()}>
          <Icon name="xmark" size={16} color="hint" />
        </ButtonFrame>
      )}
    </div>
  );
});
