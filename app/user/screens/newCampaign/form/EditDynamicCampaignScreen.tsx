import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import type { Pages } from '#core/models/Pages.ts';
import { useEntry } from '#core/navigation/EntryContext.ts';
import { navigateTo } from '#core/navigation/navigation.ts';
import { save } from '#core/navigation/save.tsx';
import { CampaignsRepo } from '#core/repositories/campaigns/CampaignsRepo.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { isPreparingMedia } from '#core/widgets/attributes/mediaAnswers.ts';
import { BottomFooterButton } from '#core/widgets/buttons/BottomFooterButton.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { EditRow } from '../edit/EditRow.tsx';
import { NewCampaignDynamicDetailsScreen } from './NewCampaignDynamicDetailsScreen.tsx';

/**
 * The pages of an advertisement's form, each to be changed by itself. What is stored already is stored again from here, and
 * the screen closes with true; nothing comes when the person goes back.
 */
export const EditDynamicCampaignScreen = observer(function EditDynamicCampaignScreen({
  campaign,
}: {
  campaign: Campaign;
}) {
  const screen = useEntry<boolean>();
  const isStored = campaign.id !== undefined;
  // A new one is edited itself; of one that is stored, a copy, until that is stored too.
  const [edited] = useState(() => (isStored ? campaign.copy() : campaign));

  const edit = ({ pageNumber = 1 }: Pages) => {
    edited.currentPage = pageNumber;
    navigateTo(<NewCampaignDynamicDetailsScreen campaign={edited} editMode />);
  };
  const saveEdits = () =>
    save((progress) => CampaignsRepo.instance.updateCampaign(edited, progress), {
      saved: () =>
        FeedbackService.instance.tell({
          kind: 'done',
          title: tr('campaign_edited'),
          desc: tr('campaign_edited_message'),
          button: tr('back'),
          next: () => screen.close(true),
        }),
    });

  return (
    <BaseScaffold
      title={tr('edit_campaigns_details')}
      cards
      footer={
        isStored && (
          <BottomFooterButton onClick={isPreparingMedia(edited.pages) ? undefined : saveEdits}>
            {tr('save_edits')}
          </BottomFooterButton>
        )
      }
    >
      <EditRow isOneLine label={tr('campaign_location')}>
        {edited.locationName}
      </EditRow>
      {edited.pages.map((page) => (
        <EditRow key={page.pageNumber} label={tr(page.name?.shown ?? '')} onEdit={() => edit(page)}>
          {tr('interior_details')}
        </EditRow>
      ))}
    </BaseScaffold>
  );
});
