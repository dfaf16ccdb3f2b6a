import { observer } from 'mobx-react-lite';
import { AuthService } from '#core/data/AuthService.ts';
import { tr } from '#core/localization/tr.ts';
import nothingYet from '#core/theme/art/states/nothing-yet.svg';
import { AdvertiserInfoItem } from '#core/widgets/advertisers/AdvertiserInfoItem.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { LiveReading } from '#core/widgets/LiveReading.ts';
import { EmptyListText } from '#core/widgets/lists/EmptyListText.tsx';
import { NearScreen } from '#core/widgets/lists/NearScreen.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { WhenRead } from '#core/widgets/WhenRead.tsx';
import styles from './FollowersScreen.module.css';
import { followersOf } from './followersOf.ts';

/** Who follows the signed-in person. */
export const FollowersScreen = observer(function FollowersScreen() {
  const followers = useStateObject(() => new LiveReading(followersOf(AuthService.instance.signedInUid())));
  return (
    <BaseScaffold title={tr('my_clients')}>
      <WhenRead reading={followers}>
        {(people) =>
          people.length === 0 ? (
            <EmptyListText picture={nothingYet}>{tr('no_client_found')}</EmptyListText>
          ) : (
            <ul className={styles.list}>
              {people.map((person) => (
                <li key={person.uid}>
                  <NearScreen className={styles.place}>
                    <RoundedContainer className={styles.card}>
                      <AdvertiserInfoItem advertiser={person} />
                    </RoundedContainer>
                  </NearScreen>
                </li>
              ))}
            </ul>
          )
        }
      </WhenRead>
    </BaseScaffold>
  );
});
