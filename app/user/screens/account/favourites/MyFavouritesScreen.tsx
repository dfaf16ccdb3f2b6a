import { observer } from 'mobx-react-lite';
import { AuthService } from '#core/data/AuthService.ts';
import { tr } from '#core/localization/tr.ts';
import { CampaignsRepo } from '#core/repositories/campaigns/CampaignsRepo.ts';
import { Favourites } from '#core/services/Favourites.ts';
import { CampaignsList } from '#core/widgets/campaigns/CampaignsList.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { ClearableList } from '#core/widgets/lists/ClearableList.ts';
import { ClearButton } from '#core/widgets/lists/ClearButton.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';

/** The user's favourite advertisements. An advertisement removed here stays visible until the screen is reopened. */
export const MyFavouritesScreen = observer(function MyFavouritesScreen() {
  const favourites = useStateObject(
    () =>
      new ClearableList(
        () => CampaignsRepo.instance.getUserCampaignsFavourites(AuthService.instance.signedInUid()),
        Favourites.instance.clear,
      ),
  );
  return (
    <BaseScaffold
      title={tr('favourite')}
      action={
        <ClearButton
          list={favourites}
          title={tr('favourite_delete_question')}
          desc={tr('favourite_delete_question_message')}
        />
      }
    >
      <CampaignsList list={favourites.pagedList} emptyText={tr('no_favourites_found')} />
    </BaseScaffold>
  );
});
