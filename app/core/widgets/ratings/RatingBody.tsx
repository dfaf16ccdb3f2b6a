import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { NextPageLoader } from '../lists/NextPageLoader.tsx';
import { useStateObject } from '../useStateObject.ts';
import styles from './RatingBody.module.css';
import { RatingBodyProvider } from './RatingBodyProvider.ts';
import { RatingItem } from './RatingItem.tsx';
import { Stars } from './Stars.tsx';

/** The ratings that service providers gave a user, newest first, with their count and average. */
export const RatingBody = observer(function RatingBody({ userId }: { userId: string }) {
  const provider = useStateObject(() => new RatingBodyProvider(userId));
  const { pagedList, ratings, visibleRatings, average } = provider;
  return (
    <RoundedContainer className={styles.box}>
      {ratings.length > 0 && (
        <header className={styles.header}>
          <h2>
            {tr('clients_ratings')} <small>({ratings.length})</small>
          </h2>
          <Stars value={average} size={15} roundsUp />
          <small>({average.toFixed(1)})</small>
        </header>
      )}
      {visibleRatings.map((rating) => (
        <RatingItem key={rating.docRef} rating={rating} />
      ))}
      {!pagedList.hasMore && ratings.length === 0 && <p className={styles.none}>{tr('no_ratings')}</p>}
      <NextPageLoader list={pagedList} />
    </RoundedContainer>
  );
});
