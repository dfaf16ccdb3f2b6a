import { observer } from 'mobx-react-lite';
import { priceText } from '../../localization/riyals.ts';
import { tr } from '../../localization/tr.ts';
import type { AppProviderUser } from '../../models/AppProviderUser.ts';
import { Icon } from '../icons/Icon.tsx';
import styles from './ProviderName.module.css';

export interface ProviderNameProps {
  user: AppProviderUser;
  /** The service that the provider offers. */
  serviceName: string | undefined;
  /** In riyals. */
  offerPrice?: number | undefined;
  /** Payment status as a translated text. */
  payment?: string | undefined;
}

/** Shows a provider's name, service and price. Verified providers have a badge. */
export const ProviderName = observer(function ProviderName({
  user,
  serviceName,
  offerPrice,
  payment,
}: ProviderNameProps) {
  return (
    <div className={styles.provider}>
      <p className={styles.name}>
        <span dir="auto">{user.fullName}</span>
        {user.isProviderVerified && <Icon name="circle-check" size={15} color="title" />}
      </p>
      <p className={styles.service}>{serviceName ?? tr('no_specialty')}</p>
      {offerPrice !== undefined && (
        <p className={styles.price}>
          {priceText(offerPrice)}
          {payment && <small> {payment}</small>}
        </p>
      )}
    </div>
  );
});
