import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import type { AppProviderUser } from '../../models/AppProviderUser.ts';
import { Icon } from '../icons/Icon.tsx';
import styles from './ProviderName.module.css';

export interface ProviderNameProps {
  user: AppProviderUser;
  /** What the provider does. */
  serviceName: string | undefined;
}

/** Who a service provider is: name, the mark of a verified one, and the service. */
export const ProviderName = observer(function ProviderName({ user, serviceName }: ProviderNameProps) {
  return (
    <div className={styles.provider}>
      <p className={styles.name}>
        <span dir="auto">{user.fullName}</span>
        {user.isProviderVerified && <Icon name="circle-check" size={15} color="title" />}
      </p>
      <p className={styles.service}>{serviceName ?? tr('no_specialty')}</p>
    </div>
  );
});
