import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { type AppUser, hasVerifiedBadge } from '../../models/AppUser.ts';
import { openChat } from '../../screens/chat/openChat.ts';
import { openAdvertiser } from '../../screens/openAdvertiser.ts';
import { SettingsProvider } from '../../services/SettingsProvider.ts';
import { FilledButton } from '../buttons/FilledButton.tsx';
import { Icon } from '../icons/Icon.tsx';
import { Avatar } from '../pictures/Avatar.tsx';
import { Stars } from '../ratings/Stars.tsx';
import { useStateObject } from '../useStateObject.ts';
import styles from './AdvertiserInfoItem.module.css';
import { Following } from './Following.ts';

interface Props {
  advertiser: AppUser;
  /** The advertisement that a chat with the advertiser is about. Absent for a general chat. */
  campaignId?: string | undefined;
  /** Shows a follow button instead of the profile button. Set on the advertiser's profile screen. */
  inProfileScreen?: boolean;
}

/** Card of an advertiser, with a chat button and a button that opens their profile. */
export const AdvertiserInfoItem = observer(function AdvertiserInfoItem({
  advertiser,
  campaignId = '',
  inProfileScreen = false,
}: Props) {
  const { uid = '', fullName, userProfileImage, ratingAsUser } = advertiser;
  const { appUser } = SettingsProvider.instance;
  const isSomebodyElse = appUser !== undefined && appUser.uid !== uid;
  return (
    <div className={styles.item}>
      <div className={styles.person}>
        <Avatar url={userProfileImage} size={65} />
        <Stars value={ratingAsUser} />
      </div>
      <div className={styles.lines}>
        <p className={styles.name}>
          <bdi>{fullName}</bdi>
          {hasVerifiedBadge(advertiser) && (
            <Icon name="circle-check" size={16} color="title" label={tr('authenticated')} />
          )}
        </p>
        <div className={styles.buttons}>
          {isSomebodyElse && <ChatButton uid={uid} campaignId={campaignId} />}
          {!inProfileScreen && (
            <FilledButton color="title" textSize={18} onClick={() => openAdvertiser(advertiser, campaignId)}>
              {tr('show_profile')}
            </FilledButton>
          )}
          {inProfileScreen && isSomebodyElse && <FollowButton key={appUser.uid} uid={uid} />}
        </div>
      </div>
    </div>
  );
});

const ChatButton = observer(function ChatButton({ uid, campaignId }: { uid: string; campaignId: string }) {
  const [isOpening, setIsOpening] = useState(false);

  async function chat() {
    setIsOpening(true);
    await openChat(uid, { campaignId });
    setIsOpening(false);
  }

  return (
    <FilledButton
      className={styles.chat}
      textSize={18}
      busy={isOpening}
      trailing={<Icon name="arrow-right" size={14} directional />}
      onClick={chat}
    >
      {tr('via_app')}
    </FilledButton>
  );
});

const FollowButton = observer(function FollowButton({ uid }: { uid: string }) {
  const { isFollowing, isBusy, toggle } = useStateObject(() => new Following(uid));
  const colors = isFollowing ? ({ color: 'title' } as const) : ({ color: 'secondary', textColor: 'text' } as const);
  return (
    <FilledButton {...colors} textSize={18} busy={isBusy} onClick={toggle}>
      {tr(isFollowing ? 'cancel_following' : 'following')}
    </FilledButton>
  );
});
