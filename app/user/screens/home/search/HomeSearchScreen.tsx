import { observer } from 'mobx-react-lite';
import { useId } from 'react';
import { tr } from '#core/localization/tr.ts';
import { type CampaignSearch, SearchTypePage } from '#core/models/CampaignSearch.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { lazyScreen } from '#core/navigation/lazyScreen.tsx';
import { navigateTo } from '#core/navigation/navigation.ts';
import { BottomFooterButton } from '#core/widgets/buttons/BottomFooterButton.tsx';
import { FilledButton } from '#core/widgets/buttons/FilledButton.tsx';
import { ChoicesButtonsPicker } from '#core/widgets/choices/ChoicesButtonsPicker.tsx';
import { Form } from '#core/widgets/forms/Form.tsx';
import { RoundedTextField } from '#core/widgets/forms/RoundedTextField.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { SlidingPages } from '#core/widgets/toggles/SlidingPages.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import styles from './HomeSearchScreen.module.css';
import { HomeSearchScreenProvider, minPhoneLength } from './HomeSearchScreenProvider.ts';

const ScanView = lazyScreen(() => import('./ScanView.tsx').then((file) => file.ScanView));

/** Searches by advertisement number, phone number or QR code. Closes without a result if the user goes back. */
export const HomeSearchScreen = observer(function HomeSearchScreen() {
  const screen = useEntry<CampaignSearch>();
  const search = useStateObject(() => new HomeSearchScreenProvider(screen.close));
  const { searchType, inputs, setInput } = search;
  const form = useId();

  async function scan() {
    const code = await navigateTo<string>(<ScanView />).result;
    if (code) setInput(code);
  }

  return (
    <BaseScaffold
      title={tr('building_search')}
      footer={
        <BottomFooterButton height={70} type="submit" form={form} disabled={!search.isApplySearchEnabled}>
          {tr('search')}
        </BottomFooterButton>
      }
    >
      <Form id={form} className={styles.page} onSubmit={search.applySearch} marksMissingFields>
        <RoundedContainer className={styles.box}>
          <h2>{tr('search_type')}</h2>
          <ChoicesButtonsPicker
            className={styles.types}
            choices={[
              { value: 'number', label: tr('with_campaign_number') },
              { value: 'custom', label: tr('phone_num') },
              { value: 'barcode', label: tr('barcode') },
            ]}
            value={searchType}
            onChange={search.setSearchType}
          />
        </RoundedContainer>
        <SlidingPages page={SearchTypePage.indexOf(searchType)} onSwipe={search.onPageChanged}>
          <RoundedContainer key="number" className={styles.box}>
            <RoundedTextField
              label={tr('campaign_number')}
              placeholder={tr('type_here_campaign_number_or_advertiser_phone')}
              value={inputs.number}
              onChange={setInput}
              inputMode="numeric"
              enterKeyHint="search"
              autoComplete="off"
            />
          </RoundedContainer>
          <RoundedContainer key="custom" className={styles.box}>
            <RoundedTextField
              label={tr('phone_num')}
              placeholder={tr('type_here_advertiser_phone')}
              value={inputs.custom}
              onChange={setInput}
              inputMode="tel"
              minLength={minPhoneLength}
              enterKeyHint="search"
            />
          </RoundedContainer>
          <RoundedContainer key="barcode" className={styles.box}>
            <RoundedTextField
              label={tr('campaign_barcode')}
              placeholder={tr('click_to_open_camera')}
              className={styles.code}
              value={inputs.barcode}
              onChange={setInput}
              dir="ltr"
              readOnly
              onClick={scan}
            />
            <FilledButton color="selected" textSize={18} onClick={scan}>
              {tr('open_camera')}
            </FilledButton>
          </RoundedContainer>
        </SlidingPages>
      </Form>
    </BaseScaffold>
  );
});
