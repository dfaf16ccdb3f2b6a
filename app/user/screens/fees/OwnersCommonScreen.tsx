import { observer } from 'mobx-react-lite';
import { isArabic } from '#core/localization/language.ts';
import { tr } from '#core/localization/tr.ts';
import { AdsPricesRepo } from '#core/repositories/AdsPricesRepo.ts';
import { CategoriesRepo } from '#core/repositories/CategoriesRepo.ts';
import { feeTexts } from '#core/repositories/feeTexts.ts';
import emptyList from '#core/theme/art/states/empty-list.svg';
import { AsyncData } from '#core/widgets/AsyncData.ts';
import { AsyncView } from '#core/widgets/AsyncView.tsx';
import { Card } from '#core/widgets/frames/Card.tsx';
import { Cards } from '#core/widgets/frames/Cards.tsx';
import { EmptyListText } from '#core/widgets/lists/EmptyListText.tsx';
import { MarketingServicesItem } from '#core/widgets/marketing/MarketingServicesItem.tsx';
import { EntryFeesItem } from '#core/widgets/payment/EntryFeesItem.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';

type DocName = 'selling_fees' | 'rental_fees';

async function readFees(docName: DocName) {
  const [ownersDoc, categories] = await Promise.all([
    AdsPricesRepo.instance.getOwnersDoc(docName),
    CategoriesRepo.instance.getAllCategories(),
  ]);
  return { ownersDoc, categories };
}

/** Shows what owners pay the platform for a sale or for a rental, depending on `docName`. */
export const OwnersCommonScreen = observer(function OwnersCommonScreen({ docName }: { docName: DocName }) {
  const fees = useStateObject(() => new AsyncData(() => readFees(docName)));
  return (
    <AsyncView data={fees}>
      {({ ownersDoc, categories }) => {
        if (!ownersDoc) return <EmptyListText picture={emptyList}>{tr('no_data_yet')}</EmptyListText>;
        const { id = docName, feesHintAr, feesHintEn, phoneNumber } = ownersDoc;
        const { selling, rental } = feeTexts(categories);
        return (
          <Cards>
            <EntryFeesItem
              title={tr(id)}
              subtitle={(isArabic() ? feesHintAr : feesHintEn) ?? ''}
              value={(id === 'rental_fees' ? rental : selling) ?? '--'}
            />
            <Card title={tr('view_points')}>
              <hr />
              <p>{tr('owner_screen_view_ponits1')}</p>
              <p>{tr('owner_screen_view_ponits2')}</p>
            </Card>
            {phoneNumber && <MarketingServicesItem phoneNumber={phoneNumber} />}
          </Cards>
        );
      }}
    </AsyncView>
  );
});
