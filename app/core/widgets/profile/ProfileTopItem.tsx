import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { Icon } from '../icons/Icon.tsx';
import { ProfileCommonTop } from './ProfileCommonTop.tsx';
import styles from './ProfileTopItem.module.css';

interface Props {
  isLoggedIn: boolean;
  /** Whether the user has proved their identity on the national sign-on site. */
  isVerified: boolean;
  name: string;
  phone: string;
  imageUrl: string | undefined;
  onLoginTap: () => void;
}

/** Top of the account page, with the signed-in user or a login button for guests. */
export const ProfileTopItem = observer(function ProfileTopItem({
  isLoggedIn,
  isVerified,
  name,
  phone,
  imageUrl,
  onLoginTap,
}: Props) {
  return (
    <ProfileCommonTop imageUrl={imageUrl}>
      {isLoggedIn ? (
        <>
          <p className={styles.name}>
            <bdi>{name}</bdi>
          </p>
          <p className={styles.phone}>
            <bdo dir="ltr">{phone}</bdo>
            {isVerified && <Icon name="circle-check" size={15} label={tr('verified_account')} />}
          </p>
        </>
      ) : (
        <p className={styles.welcome}>
          {tr('welcome_msg')}
          <button type="button" onClick={onLoginTap}>
            {tr('login')}
          </button>
        </p>
      )}
    </ProfileCommonTop>
  );
});
