import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { useBackKey } from '#core/navigation/EntryContext.ts';
import { navigateTo } from '#core/navigation/navigation.ts';
import { mediaWorkOf } from '#core/screens/media/MediaWork.ts';
import { AsyncView } from '#core/widgets/AsyncView.tsx';
import { BottomFooterButton } from '#core/widgets/buttons/BottomFooterButton.tsx';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { NewCampaignEditScreen } from '../edit/NewCampaignEditScreen.tsx';
import { returnHome } from '../publishCampaign.tsx';
import { CampaignPreview } from './CampaignPreview.tsx';
import { NewCampaignPreviewScreenProvider } from './NewCampaignPreviewScreenProvider.ts';

/** Preview of a new advertisement. The user can publish the advertisement here. */
export const NewCampaignPreviewScreen = observer(function NewCampaignPreviewScreen({
  campaign,
}: {
  campaign: Campaign;
}) {
  const step = useStateObject(() => new NewCampaignPreviewScreenProvider(campaign));
  const isPreparing = mediaWorkOf(campaign).isUnderWay;
  // After publishing, the back key must not lead into the previous steps, so it returns to the home screen.
  useBackKey(returnHome, step.isStored);

  const edit = () => navigateTo(<NewCampaignEditScreen campaign={campaign} />);

  return (
    <BaseScaffold
      title={tr('review_campaign')}
      cards
      action={!step.isStored && <ButtonFrame onClick={edit}>{tr('edit')}</ButtonFrame>}
      footer={
        <BottomFooterButton onClick={step.isStored ? returnHome : isPreparing ? undefined : step.publish}>
          {step.isStored ? tr('back_home') : tr('publish_campaign')}
        </BottomFooterButton>
      }
    >
      <AsyncView data={step.preview}>{(preview) => <CampaignPreview {...preview} />}</AsyncView>
    </BaseScaffold>
  );
});
