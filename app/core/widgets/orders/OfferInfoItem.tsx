import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { FilledButton } from '../buttons/FilledButton.tsx';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { Icon } from '../icons/Icon.tsx';
import { Avatar } from '../pictures/Avatar.tsx';
import { Stars } from '../ratings/Stars.tsx';
import styles from './OfferInfoItem.module.css';
import { ProviderName, type ProviderNameProps } from './ProviderName.tsx';

interface Props extends ProviderNameProps {
  onAccept?: (() => void) | undefined;
  /** Opens the page with the details of the offer. Absent on that page itself. */
  showDetails?: () => void;
}

/** Card of a provider's offer for an order. */
export const OfferInfoItem = observer(function OfferInfoItem({
  offerPrice = 0,
  onAccept,
  showDetails,
  ...provider
}: Props) {
  const { providerProfileImage, ratingAsProvider } = provider.user;
  return (
    <RoundedContainer className={styles.offer}>
      <div className={styles.provider}>
        <div className={styles.picture}>
          <Avatar url={providerProfileImage} placeholder="logo" />
          <Stars value={ratingAsProvider} />
        </div>
        <ProviderName {...provider} offerPrice={offerPrice} />
      </div>
      <div className={styles.buttons}>
        <FilledButton
          className={styles.accept}
          textSize={12}
          trailing={<Icon name="check" size={15} />}
          onClick={onAccept}
        >
          {tr('accept_offer')}
        </FilledButton>
        {showDetails && (
          <FilledButton
            className={styles.details}
            textSize={12}
            trailing={<Icon name="circle-info" size={15} />}
            onClick={showDetails}
          >
            {tr('show_details')}
          </FilledButton>
        )}
      </div>
    </RoundedContainer>
  );
});
