import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import type { ListingCategory } from '#core/models/ListingCategory.ts';
import { AsyncView } from '#core/widgets/AsyncView.tsx';
import { BottomFooterButton } from '#core/widgets/buttons/BottomFooterButton.tsx';
import { ChoicesList } from '#core/widgets/choices/ChoicesList.tsx';
import { BackgroundImageEnd, BackgroundScreen } from '#core/widgets/frames/BackgroundScreen.tsx';
import { TitleBar } from '#core/widgets/frames/TitleBar.tsx';
import { EmptyListLoader } from '#core/widgets/lists/EmptyListLoader.tsx';
import { EmptyListText } from '#core/widgets/lists/EmptyListText.tsx';
import { PillTabs } from '#core/widgets/toggles/PillTabs.tsx';
import { SlidingPages } from '#core/widgets/toggles/SlidingPages.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import styles from './NewCampaignCategoryScreen.module.css';
import { NewCampaignCategoryScreenProvider } from './NewCampaignCategoryScreenProvider.ts';

interface Props {
  campaign: Campaign;
  /** Called with all categories, because the next step shows their fees. */
  onNext: (categories: ListingCategory[]) => unknown;
}

/** Lets the user choose the category of the advertisement, such as "flat for rent". */
export const NewCampaignCategoryScreen = observer(function NewCampaignCategoryScreen({ campaign, onNext }: Props) {
  const step = useStateObject(() => new NewCampaignCategoryScreenProvider(campaign));
  const goNext = () => {
    step.applyCategory();
    onNext(step.categories.value ?? []);
  };
  const header = (
    <>
      <TitleBar title={tr('choose_campaign_type')} />
      <PillTabs
        labels={[tr('all'), tr('for_sale'), tr('for_rent')]}
        selectedIndex={step.page}
        onChange={step.showPage}
        className={styles.tabs}
      />
    </>
  );

  return (
    <BackgroundScreen
      imageHeight={137}
      header={header}
      hasScrollingPages
      footer={<BottomFooterButton onClick={step.selectedCategory && goNext}>{tr('ok')}</BottomFooterButton>}
    >
      <SlidingPages page={step.page} onSwipe={step.showPage} pageHeader={<BackgroundImageEnd />}>
        {[
          <Categories key="all" step={step} />,
          <Categories key="sale" step={step} type="sale" />,
          <Categories key="rent" step={step} type="rent" />,
        ]}
      </SlidingPages>
    </BackgroundScreen>
  );
});

interface ListProps {
  step: NewCampaignCategoryScreenProvider;
  /** Shows only categories of this type. Defaults to all categories. */
  type?: ListingCategory['categoryType'];
}

const Categories = observer(function Categories({ step, type }: ListProps) {
  return (
    <AsyncView data={step.categories} loading={<EmptyListLoader />}>
      {(categories) => {
        const items = categories
          .filter(({ categoryType }) => !type || categoryType === type)
          .flatMap(({ code, name }) => (code ? { value: code, label: name?.localized ?? code } : []));
        if (items.length === 0) return <EmptyListText>{tr('no_results')}</EmptyListText>;
        return <ChoicesList className={styles.list} items={items} value={step.code} onChange={step.choose} />;
      }}
    </AsyncView>
  );
});
