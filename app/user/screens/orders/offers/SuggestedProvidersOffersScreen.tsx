import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { tr } from '#core/localization/tr.ts';
import { navigateTo } from '#core/navigation/navigation.ts';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { EmptyListText } from '#core/widgets/lists/EmptyListText.tsx';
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
  const { filteredProviders } = offers;
  return (
    <OffersScaffold
      title={tr('available_offer')}
      offers={offers}
      action={
        <ButtonFrame
          aria-label={tr('arrange_offer')}
          onClick={() => navigateTo(<FilteringOffersScreen offers={offers} />)}
        >
          <Icon name="filter" size={20} />
        </ButtonFrame>
      }
    >
      {filteredProviders.length === 0 ? (
        <EmptyListText>{tr(offers.isFilterApplied ? 'no_results' : 'no_offers_left')}</EmptyListText>
      ) : (
        <ul className={styles.list}>
          {filteredProviders.map((provider) => (
            <li key={provider.uid}>
              <OfferCard provider={provider} offers={offers} />
            </li>
          ))}
        </ul>
      )}
    </OffersScaffold>
  );
});
