import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import type { Ref } from 'react';
import { tr } from '#core/localization/tr.ts';
import type { AppColor } from '#core/theme/AppColors.ts';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { FilledButton } from '#core/widgets/buttons/FilledButton.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import styles from './FilterButtons.module.css';
import type { HomeSearch } from './HomeSearch.ts';

interface Props {
  search: HomeSearch;
  /** Color of the filter button. */
  color?: AppColor;
  isFilterDisabled?: boolean;
  filterButton?: Ref<HTMLButtonElement>;
}

/** Buttons for filters and featured advertisements. If a search or filter is active, the filter button removes it. */
export const FilterButtons = observer(function FilterButtons({
  search,
  color = 'selected',
  isFilterDisabled,
  filterButton,
}: Props) {
  const { hasSearchOrFilter, isSpecialCampaign } = search;
  return (
    <>
      <FilledButton
        ref={filterButton}
        className={styles.square}
        color={color}
        disabledColor="hint"
        aria-label={hasSearchOrFilter ? tr('clearFilter') : tr('filter_title')}
        disabled={isFilterDisabled}
        onClick={hasSearchOrFilter ? search.clearFilterSearch : search.showFilterScreen}
      >
        <Icon name={hasSearchOrFilter ? 'xmark' : 'sort'} size={17} />
      </FilledButton>
      <ButtonFrame
        className={clsx(styles.square, styles.special)}
        aria-pressed={isSpecialCampaign}
        onClick={search.showSpecialCampaigns}
      >
        <span>
          <Icon name="crown" size={10} />
          {tr('special')}
        </span>
      </ButtonFrame>
    </>
  );
});
