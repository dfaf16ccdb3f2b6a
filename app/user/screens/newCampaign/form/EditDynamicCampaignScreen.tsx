import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { OnProgress } from '#core/data/progress.ts';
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

/** Edit screen for advertisements whose questions come from a form in the database. Lists the pages of the form. */
export const EditDynamicCampaignScreen = observer(function EditDynamicCampaignScreen({
  campaign,
}: {
  campaign: Campaign;
}) {
  // If the advertisement is already stored, edit a copy, so that unsaved changes do not appear on other screens.
  const [edited] = useState(() => {
    if (!campaign.id) return campaign;
    const copy = campaign.copy();
    // Fill in known answers, such as the advertiser's name, before the user starts to edit. Otherwise `EditScaffold`
    // would warn about unsaved changes that the user has not made.
    prepareForm(copy, SettingsProvider.instance.appUser);
    return copy;
  });
  const store = (progress: OnProgress) => CampaignsRepo.instance.updateCampaign(edited, progress);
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
        <EditRow key={page.pageNumber} label={tr(page.name?.localized ?? '')} onEdit={() => edit(page)}>
          {tr('interior_details')}
        </EditRow>
      ))}
    </EditScaffold>
  );
});
