import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Progress } from '#core/data/progress.ts';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import type { Pages } from '#core/models/Pages.ts';
import { navigateTo } from '#core/navigation/navigation.ts';
import { CampaignsRepo } from '#core/repositories/campaigns/CampaignsRepo.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { isPreparingMedia } from '#core/widgets/attributes/mediaAnswers.ts';
import { EditRow } from '../edit/EditRow.tsx';
import { EditScaffold } from '../edit/EditScaffold.tsx';
import { NewCampaignDynamicDetailsScreen } from './NewCampaignDynamicDetailsScreen.tsx';
import { prepareForm } from './prepareForm.ts';

/** The pages of an advertisement's form. */
export const EditDynamicCampaignScreen = observer(function EditDynamicCampaignScreen({
  campaign,
}: {
  campaign: Campaign;
}) {
  // A new one is edited itself; of one that is stored, a copy, until that is stored too.
  const [edited] = useState(() => {
    if (!campaign.id) return campaign;
    const copy = campaign.copy();
    // What the form fills in by itself is no edit.
    prepareForm(copy, SettingsProvider.instance.appUser);
    return copy;
  });
  const store = (progress: Progress) => CampaignsRepo.instance.updateCampaign(edited, progress);
  const edit = ({ pageNumber = 1 }: Pages) => {
    edited.currentPage = pageNumber;
    navigateTo(<NewCampaignDynamicDetailsScreen campaign={edited} editMode />);
  };

  return (
    <EditScaffold campaign={edited} isPreparing={isPreparingMedia(edited.pages)} store={store}>
      <EditRow isOneLine label={tr('campaign_location')}>
        {edited.placeName}
      </EditRow>
      {edited.pages.map((page) => (
        <EditRow key={page.pageNumber} label={tr(page.name?.shown ?? '')} onEdit={() => edit(page)}>
          {tr('interior_details')}
        </EditRow>
      ))}
    </EditScaffold>
  );
});
