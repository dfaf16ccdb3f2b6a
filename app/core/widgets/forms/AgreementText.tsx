import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { navigateNamed } from '../../navigation/navigation.ts';
import styles from './AgreementText.module.css';

/** The text that advertisers agree to. It links to the terms of use and to the page with the commission rates. */
export const AgreementText = observer(() => (
  <>
    {tr('new_campaign_terms_agreement_1')}
    <button type="button" className={styles.link} onClick={() => navigateNamed('/TermsConditionsScreen')}>
      {tr('new_campaign_terms_agreement_2')}
    </button>
    {tr('new_campaign_terms_agreement_3')}
    <button type="button" className={styles.link} onClick={() => navigateNamed('/AdsPricesScreen')}>
      {tr('new_campaign_terms_agreement_4')}
    </button>
  </>
));
