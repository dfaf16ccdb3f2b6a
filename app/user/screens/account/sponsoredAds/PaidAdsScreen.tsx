import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { decimalNumber } from '#core/localization/numbers.ts';
import { tr } from '#core/localization/tr.ts';
import { navigateTo } from '#core/navigation/navigation.ts';
import { SponsoredAdsRepo } from '#core/repositories/SponsoredAdsRepo.ts';
import { AsyncData } from '#core/widgets/AsyncData.ts';
import { AsyncView } from '#core/widgets/AsyncView.tsx';
import { BottomFooterButton } from '#core/widgets/buttons/BottomFooterButton.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { Card } from '#core/widgets/frames/Card.tsx';
import { CardButton } from '#core/widgets/frames/CardButton.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import type { SponsoredAdsType } from '#wire/fees.ts';
import { AdsWithUsScreen } from './AdsWithUsScreen.tsx';
import styles from './PaidAdsScreen.module.css';

const kinds = [
  { type: 'Vip', title: 'paid_ads_1', description: 'paid_ads_des_1' },
  { type: 'TopMap', title: 'paid_ads_2', description: 'paid_ads_des_2' },
  { type: 'OnMap', title: 'paid_ads_3', description: 'paid_ads_des_3' },
] as const;

/** Lists the types of paid ads with their price per day. */
export const PaidAdsScreen = observer(function PaidAdsScreen() {
  const prices = useStateObject(() => new AsyncData(() => SponsoredAdsRepo.instance.getPricesPerDay()));
  const [chosen, setChosen] = useState<SponsoredAdsType>();

  return (
    <BaseScaffold
      title={tr('Paid ads')}
      cards
      footer={
        <BottomFooterButton
          onClick={chosen && (() => navigateTo(<AdsWithUsScreen type={chosen} />))}
          trailing={<Icon name="chevron-right" size={12} directional />}
        >
          {tr('ads_with_us')}
        </BottomFooterButton>
      }
    >
      <AsyncView data={prices}>
        {(pricesPerDay) =>
          kinds
            .filter(({ type }) => pricesPerDay[type] !== undefined)
            .map(({ type, title, description }) => (
              <Card key={type} className={styles.kind} data-chosen={type === chosen || undefined}>
                <div className={styles.head}>
                  <CardButton
                    aria-pressed={type === chosen}
                    onClick={() => setChosen(type === chosen ? undefined : type)}
                  >
                    {tr(title)}
                  </CardButton>
                  <Icon name="circle-check" size={22} />
                </div>
                <strong>
                  ( {decimalNumber(pricesPerDay[type] ?? 0)} ) {tr('rial')} {tr('every day')}
                </strong>
                <p>{tr(description)}</p>
              </Card>
            ))
        }
      </AsyncView>
    </BaseScaffold>
  );
});
