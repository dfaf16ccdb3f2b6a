import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { Cards } from '#core/widgets/frames/Cards.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { AsyncList } from '#core/widgets/lists/AsyncList.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { FilteringOffersScreen } from './FilteringOffersScreen.tsx';
import type { NearestOfferScreenProvider } from './NearestOfferScreenProvider.tsx';
import { OfferCard } from './OfferCard.tsx';
import { OffersFilter } from './OffersFilter.ts';
import { OffersScaffold } from './OffersScaffold.tsx';

/** All offers on an order. */
export const SuggestedProvidersOffersScreen = observer(function SuggestedProvidersOffersScreen({
  offers,
}: {
  offers: NearestOfferScreenProvider;
}) {
  const filter = useStateObject(() => new OffersFilter());
  const hasPlace = offers.serviceOrder?.locationPoint !== undefined;
  return (
    <OffersScaffold
      title={tr('available_offer')}
      offers={offers}
      action={
        <ButtonFrame
          aria-label={tr('arrange_offer')}
          onClick={() => offers.openOffersScreen(<FilteringOffersScreen filter={filter} hasPlace={hasPlace} />)}
        >
          <Icon name="filter" size={20} />
        </ButtonFrame>
      }
    >
      <Cards>
        <AsyncList
          data={offers.offersData}
          items={filter.filterAndSort(offers.offerProviders)}
          emptyText={tr(filter.appliedChoice ? 'no_results' : 'no_offers_left')}
          picture={null}
        >
          {(provider) => <OfferCard key={provider.uid} provider={provider} offers={offers} />}
        </AsyncList>
      </Cards>
    </OffersScaffold>
  );
});
