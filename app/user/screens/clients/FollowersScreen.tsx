import { observer } from 'mobx-react-lite';
import { AuthService } from '#core/data/AuthService.ts';
import { tr } from '#core/localization/tr.ts';
import { AdvertiserInfoItem } from '#core/widgets/advertisers/AdvertiserInfoItem.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { LiveReading } from '#core/widgets/LiveReading.ts';
import { EmptyListLoader } from '#core/widgets/lists/EmptyListLoader.tsx';
import { NearScreen } from '#core/widgets/lists/NearScreen.tsx';
import { ReadList } from '#core/widgets/lists/ReadList.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import styles from './FollowersScreen.module.css';
import { followersOf } from './followersOf.ts';

/** Lists the followers of the signed-in user. */
export const FollowersScreen = observer(function FollowersScreen() {
  const followers = useStateObject(() => new LiveReading(followersOf(AuthService.instance.signedInUid())));
  return (
    <BaseScaffold title={tr('my_clients')}>
      <p className={styles.who}>{tr('clients_follow_you')}</p>
      <ReadList reading={followers} empty={tr('no_client_found')} loading={<EmptyListLoader />} className={styles.list}>
        {(person) => (
          <NearScreen key={person.uid} className={styles.place}>
            <RoundedContainer className={styles.card}>
              <AdvertiserInfoItem advertiser={person} />
            </RoundedContainer>
          </NearScreen>
        )}
      </ReadList>
    </BaseScaffold>
  );
});
