import clsx from 'clsx';
import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { type AppColor, colorVariable } from '../../theme/AppColors.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { Icon } from '../icons/Icon.tsx';
import type { IconName } from '../icons/icons.ts';
import styles from './SlidingRow.module.css';

export interface RowAction {
  icon: IconName;
  label: string;
  color?: AppColor;
  onClick: () => void;
}

interface Props {
  actions: readonly RowAction[];
  /** The side of the row on which the actions appear. */
  end?: 'start' | 'end';
  className?: string | undefined;
  children: ReactNode;
}

/**
 * The row that is open, with its actions visible. It closes when another row opens or the user touches anything else.
 */
let aside: HTMLElement | undefined;
/**
 * The row that is closing. Its scroll events must be ignored: otherwise it would count as open again and close the row
 * that the user is opening.
 */
let returning: HTMLElement | undefined;

function putBack(row: HTMLElement | undefined) {
  row?.scrollTo({ left: 0, behavior: 'smooth' });
  returning = row;
  if (aside === row) aside = undefined;
}

const putBackUnlessTouched = ({ target }: Event) => {
  if (!aside?.contains(target as Node)) putBack(aside);
};

/**
 * A row that the user can swipe aside to reveal actions. It uses native horizontal scrolling, so the browser tells
 * swipes from vertical scrolling, and scrolls an action into view when the action receives keyboard focus.
 */
export function SlidingRow({ actions, end = 'end', className, children }: Props) {
  const row = useRef<HTMLDivElement>(null);
  const hasActions = actions.length > 0;

  // A right-to-left row must stay closed when its first actions are added. WebKit would scroll to them, because it
  // measures the scroll position from the left.
  useLayoutEffect(() => {
    if (hasActions && row.current) row.current.scrollLeft = 0;
  }, [hasActions]);

  function follow() {
    const element = row.current as HTMLElement;
    const isAside = Math.abs(element.scrollLeft) >= 8;
    if (element === returning && !isAside) returning = undefined;
    if (!isAside || element === aside || element === returning) return;
    if (aside) putBack(aside);
    aside = element;
    document.addEventListener('pointerdown', putBackUnlessTouched, { passive: true });
  }

  return (
    <div ref={row} className={clsx(styles.row, end === 'start' && styles.fromStart, className)} onScroll={follow}>
      <div className={styles.content}>{children}</div>
      <div className={styles.actions}>
        {actions.map(({ icon, label, color = 'danger', onClick }) => (
          <ButtonFrame
            key={label}
            className={styles.action}
            style={{ color: colorVariable(color) }}
            onClick={() => {
              putBack(row.current ?? undefined);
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
