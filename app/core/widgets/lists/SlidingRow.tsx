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
  /** The end at which the actions stand. The row slides away from it. */
  end?: 'start' | 'end';
  className?: string | undefined;
  children: ReactNode;
}

/** The one row that lies aside; the next one that moves, or a touch elsewhere, puts it back. */
let aside: HTMLElement | undefined;
/** On its way back it moves too, and would send back the next one from under the finger. */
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
 * A row that a finger slides aside to reach what can be done with it. The browser itself slides it, and so tells
 * sliding from scrolling; a keyboard that reaches an action brings it into sight.
 */
export function SlidingRow({ actions, end = 'end', className, children }: Props) {
  const row = useRef<HTMLDivElement>(null);
  const hasActions = actions.length > 0;

  // WebKit shows the first actions of a row that begins at its right end, because it counts from the left.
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
