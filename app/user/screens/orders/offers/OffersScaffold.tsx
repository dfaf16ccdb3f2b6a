import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { LoadErrorView } from '#core/widgets/lists/LoadErrorView.tsx';
import { CashMsgWidget } from '#core/widgets/orders/CashMsgWidget.tsx';
import type { NearestOfferScreenProvider } from './NearestOfferScreenProvider.tsx';
import styles from './OffersScaffold.module.css';

interface Props {
  title: string;
  offers: NearestOfferScreenProvider;
  action?: ReactNode;
  footer?: ReactNode;
  children: ReactNode;
}

/** Layout of the offer screens. For cash orders, it shows a notice below the title. */
export const OffersScaffold = observer(function OffersScaffold({ offers, children, ...frame }: Props) {
  return (
    <BaseScaffold {...frame}>
      <div className={styles.page}>
        {offers.serviceOrder?.isCash && (
          <div className={styles.cash}>
            <CashMsgWidget />
          </div>
        )}
        {children}
        {offers.isIncomplete && <LoadErrorView onRetry={offers.providersData.start} />}
      </div>
    </BaseScaffold>
  );
});
