import clsx from 'clsx';
import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { type AppColor, colorVariable } from '../../theme/AppColors.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { Icon } from '../icons/Icon.tsx';
import type { IconName } from '../icons/icons.ts';
import styles from './SwipeableRow.module.css';

export interface RowAction {
  icon: IconName;
  label: string;
  color?: AppColor;
  onClick: () => void;
}

interface Props {
  actions: readonly RowAction[];
  /** The side of the row on which the actions appear. */
  side?: 'start' | 'end';
  className?: string | undefined;
  children: ReactNode;
}

/**
 * The row that is open, with its actions visible. It closes when another row opens or the user touches anything else.
 */
let openRow: HTMLElement | undefined;
/**
 * The row that is closing. Its scroll events are ignored. Otherwise it would count as opened again and close the row
 * that the user is opening.
 */
let closingRow: HTMLElement | undefined;

function closeRow(row: HTMLElement | undefined) {
  row?.scrollTo({ left: 0, behavior: 'smooth' });
  closingRow = row;
  if (openRow === row) openRow = undefined;
}

const closeUnlessTouched = ({ target }: Event) => {
  if (!openRow?.contains(target as Node)) closeRow(openRow);
};

/**
 * A row that the user can swipe aside to reveal actions. It uses the browser's horizontal scrolling. So the browser
 * distinguishes swipes from vertical scrolling, and scrolls to an action that receives the keyboard focus.
 */
export function SwipeableRow({ actions, side = 'end', className, children }: Props) {
  const row = useRef<HTMLDivElement>(null);
  const hasActions = actions.length > 0;

  // When a right-to-left row gets its first actions, WebKit scrolls to them, because it measures the scroll position
  // from the left. So close the row again.
  useLayoutEffect(() => {
    if (hasActions && row.current) row.current.scrollLeft = 0;
  }, [hasActions]);

  function handleScroll() {
    const element = row.current as HTMLElement;
    const isOpen = Math.abs(element.scrollLeft) >= 8;
    if (element === closingRow && !isOpen) closingRow = undefined;
    if (!isOpen || element === openRow || element === closingRow) return;
    if (openRow) closeRow(openRow);
    openRow = element;
    document.addEventListener('pointerdown', closeUnlessTouched, { passive: true });
  }

  return (
    <div
      ref={row}
      className={clsx(styles.row, side === 'start' && styles.fromStart, className)}
      onScroll={handleScroll}
    >
      <div className={styles.content}>{children}</div>
      <div className={styles.actions}>
        {actions.map(({ icon, label, color = 'danger', onClick }) => (
          <ButtonFrame
            key={label}
            className={styles.action}
            style={{ color: colorVariable(color) }}
            onClick={() => {
              closeRow(row.current ?? undefined);
              onClick();
            }}
          >
            <Icon name={icon} size={20} />
            {label}
          </ButtonFrame>
        ))}
      </div>
    </div>
  );
}
