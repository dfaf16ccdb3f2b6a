import clsx from 'clsx';
import type { ReactNode } from 'react';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import styles from './EditRow.module.css';

interface Props {
  label: string;
  /** If absent, this part can't be edited. */
  onEdit?: (() => unknown) | undefined;
  /** Truncates the content to one line. */
  isOneLine?: boolean;
  children: ReactNode;
}

/** Short summary of one part of an advertisement, with an edit button. */
export function EditRow({ label, onEdit, isOneLine = false, children }: Props) {
  const content = (
    <>
      <strong>{label}</strong>
      <span className={clsx(styles.value, isOneLine && styles.line)}>
        {isOneLine ? <bdi>{children}</bdi> : children}
      </span>
      {onEdit && <Icon name="account/edit" size={16} color="selected" />}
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
