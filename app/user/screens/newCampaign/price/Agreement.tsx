import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { navigateNamed } from '#core/navigation/navigation.ts';
import { SwitchRow } from '#core/widgets/forms/SwitchRow.tsx';
import styles from './Agreement.module.css';
import type { NewCampaignPriceScreenProvider } from './NewCampaignPriceScreenProvider.ts';

/** To the terms and the fee, both of which can be read from here. */
export const Agreement = observer(function Agreement({ step }: { step: NewCampaignPriceScreenProvider }) {
  return (
    <SwitchRow of={step} name="isTermsAgreed">
      {tr('new_campaign_terms_agreement_1')}
      <button type="button" className={styles.link} onClick={() => navigateNamed('/TermsConditionsScreen')}>
        {tr('new_campaign_terms_agreement_2')}
      </button>
      {tr('new_campaign_terms_agreement_3')}
      <button type="button" className={styles.link} onClick={() => navigateNamed('/AdsPricesScreen')}>
        {tr('new_campaign_terms_agreement_4')}
      </button>
    </SwitchRow>
  );
});
