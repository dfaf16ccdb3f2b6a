import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { tr } from '#core/localization/tr.ts';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { Cards } from '#core/widgets/frames/Cards.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { ReadList } from '#core/widgets/lists/ReadList.tsx';
import { FilteringOffersScreen } from './FilteringOffersScreen.tsx';
import type { NearestOfferScreenProvider } from './NearestOfferScreenProvider.tsx';
import { OfferCard } from './OfferCard.tsx';
import { OffersScaffold } from './OffersScaffold.tsx';

/** All offers on an order. */
export const SuggestedProvidersOffersScreen = observer(function SuggestedProvidersOffersScreen({
  offers,
}: {
  offers: NearestOfferScreenProvider;
}) {
  useEffect(() => offers.forgetFilter, [offers]);
  return (
    <OffersScaffold
      title={tr('available_offer')}
      offers={offers}
      action={
        <ButtonFrame
          aria-label={tr('arrange_offer')}
          onClick={() => offers.open(<FilteringOffersScreen offers={offers} />)}
        >
          <Icon name="filter" size={20} />
        </ButtonFrame>
      }
    >
      <Cards>
        <ReadList
          reading={offers.reading}
          items={offers.filteredProviders}
          empty={tr(offers.isFilterApplied ? 'no_results' : 'no_offers_left')}
          picture={null}
        >
          {(provider) => <OfferCard key={provider.uid} provider={provider} offers={offers} />}
        </ReadList>
      </Cards>
    </OffersScaffold>
  );
});
