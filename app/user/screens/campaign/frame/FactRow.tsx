import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { tr } from '#core/localization/tr.ts';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import styles from './FactRow.module.css';

export function FactRow({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div className={styles.row}>
      <span className={styles.label}>{label}</span>
      <div className={styles.value}>{children}</div>
    </div>
  );
}

export const Tick = observer(() => <Icon name="check" size={14} color="action" label={tr('yes')} />);
