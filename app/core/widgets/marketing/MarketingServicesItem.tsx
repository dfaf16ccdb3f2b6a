import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { DynamicLinkService } from '../../services/DynamicLinkService.ts';
import { FilledButton } from '../buttons/FilledButton.tsx';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { Icon } from '../icons/Icon.tsx';
import styles from './MarketingServicesItem.module.css';

/** Invites businesses to call the marketplace's marketing team. */
export const MarketingServicesItem = observer(function MarketingServicesItem({ phoneNumber }: { phoneNumber: string }) {
  return (
    <RoundedContainer className={styles.card}>
      <span className={styles.badge}>
        <Icon name="states/bulb" size={24} color="action" />
      </span>
      <h2>{tr('marketing_sol')}</h2>
      <p>{tr('marketing_sol_msg')}</p>
      <FilledButton
        color="title"
        textSize={18}
        onClick={() => DynamicLinkService.instance.launchURL(`tel:${phoneNumber}`)}
      >
        {tr('click_here')}
      </FilledButton>
    </RoundedContainer>
  );
});
