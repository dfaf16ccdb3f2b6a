import clsx from 'clsx';
import type { ReactNode } from 'react';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import styles from './EditRow.module.css';

interface Props {
  label: string;
  /** Without it, that part stays as it is. */
  onEdit?: (() => unknown) | undefined;
  /** Cut where it is longer than its line. */
  isOneLine?: boolean;
  children: ReactNode;
}

/** One part of an advertisement, in a word or two. */
export function EditRow({ label, onEdit, isOneLine = false, children }: Props) {
  const content = (
    <>
      <strong>{label}</strong>
      <span className={clsx(styles.value, isOneLine && styles.line)}>
        {isOneLine ? <bdi>{children}</bdi> : children}
      </span>
      {onEdit && <Icon name="account/edit" size={16} color="chosen" />}
    </>
  );
  return (
    <RoundedContainer>
      {onEdit ? (
        <button type="button" className={styles.row} onClick={onEdit}>
          {content}
        </button>
      ) : (
        <div className={styles.row}>{content}</div>
      )}
    </RoundedContainer>
  );
}
