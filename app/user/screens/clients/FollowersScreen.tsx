import { observer } from 'mobx-react-lite';
import { AuthService } from '#core/data/AuthService.ts';
import { tr } from '#core/localization/tr.ts';
import { AdvertiserInfoItem } from '#core/widgets/advertisers/AdvertiserInfoItem.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { LiveData } from '#core/widgets/LiveData.ts';
import { AsyncList } from '#core/widgets/lists/AsyncList.tsx';
import { EmptyListLoader } from '#core/widgets/lists/EmptyListLoader.tsx';
import { RenderWhenNear } from '#core/widgets/lists/RenderWhenNear.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import styles from './FollowersScreen.module.css';
import { followersOf } from './followersOf.ts';

/** Lists the followers of the signed-in user, although the title calls them clients. */
export const FollowersScreen = observer(function FollowersScreen() {
  const followers = useStateObject(() => new LiveData(followersOf(AuthService.instance.signedInUid())));
  return (
    <BaseScaffold title={tr('my_clients')}>
      <p className={styles.note}>{tr('clients_follow_you')}</p>
      <AsyncList
        data={followers}
        emptyText={tr('no_client_found')}
        loading={<EmptyListLoader />}
        className={styles.list}
      >
        {(person) => (
          <RenderWhenNear key={person.uid} className={styles.place}>
            <RoundedContainer className={styles.card}>
              <AdvertiserInfoItem advertiser={person} />
            </RoundedContainer>
          </RenderWhenNear>
        )}
      </AsyncList>
    </BaseScaffold>
  );
});
