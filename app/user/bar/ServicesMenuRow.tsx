import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import type { ReactNode, Ref } from 'react';
import { tr } from '#core/localization/tr.ts';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import styles from './ServicesMenuRow.module.css';

interface Props {
  title: string;
  picture: ReactNode;
  /** Whether this is a general service, for which several providers offer a price. Its icon is highlighted. */
  isGeneral?: boolean;
  /** Description that can be expanded below the title. */
  moreDetails?: string | undefined;
  isExpanded?: boolean;
  onToggleDescription?: () => void;
  onPressed: () => void;
  ref?: Ref<HTMLLIElement>;
}

export const ServicesMenuRow = observer(function ServicesMenuRow({
  title,
  picture,
  isGeneral = false,
  moreDetails,
  isExpanded = false,
  onToggleDescription,
  onPressed,
  ref,
}: Props) {
  return (
    <li ref={ref} className={styles.row}>
      <div className={styles.line}>
        <span className={clsx(styles.tile, isGeneral && styles.general)}>{picture}</span>
        <button type="button" className={clsx(styles.title, title.length > 30 && styles.long)} onClick={onPressed}>
          {title}
        </button>
        {moreDetails && (
          <button
            type="button"
            className={styles.info}
            aria-label={tr('show_details')}
            aria-expanded={isExpanded}
            onClick={onToggleDescription}
          >
            <Icon name="circle-info" size={18} />
          </button>
        )}
        <Icon name="chevron-right" size={12} color="hint" directional />
      </div>
      {isExpanded && moreDetails && <p ref={scrollDescriptionIntoView}>{moreDetails}</p>}
    </li>
  );
});

/** Scrolls an expanded description into view, because in the last row it opens below the visible part of the menu. */
const scrollDescriptionIntoView = (text: HTMLElement | null) =>
  text?.scrollIntoView({ behavior: 'smooth', block: 'nearest' });
