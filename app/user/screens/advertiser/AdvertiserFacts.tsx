import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { presenceText } from '#core/localization/presenceText.ts';
import { tr } from '#core/localization/tr.ts';
import { type AppUser, hasVerifiedBadge } from '#core/models/AppUser.ts';
import type { AppColor } from '#core/theme/AppColors.ts';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import type { IconName } from '#core/widgets/icons/icons.ts';
import styles from './AdvertiserFacts.module.css';

interface Props {
  advertiser: AppUser;
  /** Number of advertisements whose commission was paid. Absent until loaded. */
  paidCommissionsCount: number | undefined;
}

/** Facts that help users to decide whether to trust an advertiser. */
export const AdvertiserFacts = observer(function AdvertiserFacts({ advertiser, paidCommissionsCount }: Props) {
  const { profileType, lastSeen } = advertiser;
  return (
    <ul className={styles.facts}>
      {profileType === 'user' ? (
        <Fact icon="user">{tr('sign_up_user')}</Fact>
      ) : (
        <Fact icon="building">{tr('sign_up_intermediary')}</Fact>
      )}
      <Fact icon="sack-dollar">
        {tr('paid_commissions')}: {paidCommissionsCount}
      </Fact>
      <Fact icon="clock">{lastSeen && presenceText(lastSeen)}</Fact>
      {hasVerifiedBadge(advertiser) ? (
        <Fact icon="circle-check">{tr('authenticated')}</Fact>
      ) : (
        <Fact icon="circle-check" color="text">
          {tr('unauthenticated')}
        </Fact>
      )}
    </ul>
  );
});

function Fact({ icon, color = 'title', children }: { icon: IconName; color?: AppColor; children: ReactNode }) {
  return (
    <li>
      <span className={styles.icon}>
        <Icon name={icon} size={20} color={color} />
      </span>
      {children}
    </li>
  );
}
