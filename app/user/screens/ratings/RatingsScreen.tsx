import { observer } from 'mobx-react-lite';
import { AuthService } from '#core/data/AuthService.ts';
import { tr } from '#core/localization/tr.ts';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { RatingBody } from '#core/widgets/ratings/RatingBody.tsx';

/** Ratings that service providers have given the signed-in user. */
export const RatingsScreen = observer(function RatingsScreen() {
  const uid = AuthService.instance.currentUserUid();
  return (
    <BaseScaffold title={tr('clients_ratings')} height={80}>
      {uid && <RatingBody userId={uid} />}
    </BaseScaffold>
  );
});
