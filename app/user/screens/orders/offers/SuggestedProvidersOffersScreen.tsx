import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { tr } from '#core/localization/tr.ts';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { ReadList } from '#core/widgets/lists/ReadList.tsx';
import { FilteringOffersScreen } from './FilteringOffersScreen.tsx';
import type { NearestOfferScreenProvider } from './NearestOfferScreenProvider.tsx';
import { OfferCard } from './OfferCard.tsx';
import { OffersScaffold } from './OffersScaffold.tsx';
import styles from './SuggestedProvidersOffersScreen.module.css';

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
      <ReadList
        reading={offers.offers}
        items={offers.filteredProviders}
        empty={tr(offers.isFilterApplied ? 'no_results' : 'no_offers_left')}
        picture={null}
        className={styles.list}
      >
        {(provider) => <OfferCard key={provider.uid} provider={provider} offers={offers} />}
      </ReadList>
    </OffersScaffold>
  );
});
