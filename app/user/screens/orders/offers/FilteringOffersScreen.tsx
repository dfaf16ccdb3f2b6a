import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '#core/localization/tr.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { BottomFooterButton } from '#core/widgets/buttons/BottomFooterButton.tsx';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { ChoicesButtonsPicker } from '#core/widgets/choices/ChoicesButtonsPicker.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { Card } from '#core/widgets/frames/Card.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import type { OffersChoice, OffersFilter } from './OffersFilter.ts';

const groups = [
  { group: 'rating', title: 'ratings', labels: [1, 2, 3, 4, 5] },
  { group: 'price', title: 'offer', labels: ['all', 'lowest_price', 'highest_price'] },
  { group: 'accountType', title: 'account_type', labels: ['all', 'authenticated', 'unauthenticated'] },
  { group: 'proximity', title: 'proximity_place', labels: ['all', 'nearest_me', 'furthest_me'] },
] as const satisfies { group: OffersChoice['group']; title: string; labels: unknown[] }[];

interface Props {
  filter: OffersFilter;
  hasPlace: boolean;
}

export const FilteringOffersScreen = observer(function FilteringOffersScreen({ filter, hasPlace }: Props) {
  const screen = useEntry();
  const { selectedChoice } = filter;
  const [hasChosen, setHasChosen] = useState(false);

  function choose(group: OffersChoice['group'], index: number) {
    filter.selectChoice({ group, index });
    setHasChosen(true);
  }

  function clear() {
    filter.clear();
    setHasChosen(false);
  }

  function apply() {
    filter.apply();
    screen.close();
  }

  return (
    <BaseScaffold
      cards
      title={tr('arrange_offer')}
      action={
        <ButtonFrame aria-label={tr('clearFilter')} onClick={clear}>
          <Icon name="xmark" size={20} />
        </ButtonFrame>
      }
      footer={<BottomFooterButton onClick={hasChosen ? apply : undefined}>{tr('filter_apply')}</BottomFooterButton>}
    >
      {groups.map(
        ({ group, title, labels }) =>
          (group !== 'proximity' || hasPlace) && (
            <Card key={group} title={tr(title)}>
              <ChoicesButtonsPicker
                choices={labels.map((label, index) => ({
                  value: index,
                  label: typeof label === 'number' ? `${label} ★` : tr(label),
                }))}
                selectedColor="action"
                buttonWidth={44}
                value={selectedChoice?.group === group ? selectedChoice.index : undefined}
                onChange={(index) => choose(group, index)}
              />
            </Card>
          ),
      )}
    </BaseScaffold>
  );
});
