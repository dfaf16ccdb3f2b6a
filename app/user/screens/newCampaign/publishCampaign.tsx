import { when } from 'mobx';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import type { Entry } from '#core/navigation/Entry.ts';
import { navigateNamed, navigateNamedRemoveUntil, returnTo, stack } from '#core/navigation/navigation.ts';
import { addressOf } from '#core/navigation/routes.ts';
import { CampaignsRepo } from '#core/repositories/campaigns/CampaignsRepo.ts';
import { FinancialMovementRepo } from '#core/repositories/FinancialMovementRepo.ts';
import { ServicesRepo } from '#core/repositories/ServicesRepo.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { save } from '#core/services/save.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { photographyCode } from '#wire/directServices.ts';
import { openMarketing } from '../campaign/campaignActions.tsx';
import { payFeatured } from './featured/payFeatured.tsx';
import { removeInapplicableAnswers } from './features.ts';

/** Stores a new advertisement. If this fails, all input is kept, and a retry does not create a second advertisement. */
export async function publishCampaign(campaign: Campaign, onStored: () => void): Promise<void> {
  const { createNewCampaign, createNewOldCampaign } = CampaignsRepo.instance;
  const store = campaign.isNew ? createNewCampaign : createNewOldCampaign;
  await save((progress) => store(campaign, { progress, removePrivateAnswers: removeInapplicableAnswers }), {
    record: campaign,
    onSaved: () => {
      onStored();
      return followPublishing(campaign);
    },
  });
}

/**
 * Opens a dialog that confirms the new advertisement and asks which screen to open next. If the user has requested
 * featuring, the payment for it opens above this dialog.
 */
export async function followPublishing(campaign: Campaign): Promise<void> {
  const isUnderReview = campaign.state === 'under review';
  void offerNextScreen(campaign, isUnderReview);
  // An advertisement under review could still be rejected, so do not ask for the featuring fee yet.
  if (!campaign.specialRequested || isUnderReview) return;
  await save(() => FinancialMovementRepo.instance.getPriceForAll('SpecialCampaign'), {
    onSaved: (fee) => payFeatured(campaign, fee),
    onFailed: () => payFeatured(campaign, undefined),
  });
}

async function offerNextScreen(campaign: Campaign, isUnderReview: boolean): Promise<void> {
  const message = tr(isUnderReview ? 'campaign_under_review_message' : 'campaign_added_message');
  const waitsToBeFeatured = isUnderReview && campaign.specialRequested;
  const parameters = { id: campaign.id ?? '', isAfterPublish: '1' };
  const goesHome = await FeedbackService.instance.confirm({
    header: <Icon name="check" color="title" />,
    title: tr(isUnderReview ? 'campaign_under_review' : 'campaign_added'),
    titleColor: 'title',
    desc: waitsToBeFeatured ? `${message} ${tr('featured_after_review')}` : message,
    yes: tr('back_home'),
    no: tr('go_to_details'),
    textBtnSize: 14,
    // If the browser discards the tab now or during the payment, the app reopens on the advertisement's page.
    address: addressOf('/campaign_details_screen', parameters),
    dismissOnBackKeyPress: false,
    dismissOnTouchOutside: false,
  });
  if (goesHome === undefined) return;
  returnHome();
  if (goesHome) await offerMarketing(campaign);
  else navigateNamed('/campaign_details_screen', parameters);
}

/** Returns to the map on the home screen, no matter where the user started the advertisement. */
export function returnHome(): void {
  if (!returnTo(isHome)) navigateNamedRemoveUntil('/HomeScreen');
}

const isHome = ({ name }: Entry) => name === '/HomeScreen';

/** Offers marketing services on the home screen. If the user has opened another screen, waits until they return. */
async function offerMarketing(campaign: Campaign): Promise<void> {
  const home = stack.top;
  const services = await ServicesRepo.instance.getServiceByCode(photographyCode).catch(() => []);
  if (services.length === 0) return;
  await when(() => stack.top === home || !home?.isOpen);
  if (!home?.isOpen) return;
  const wantsMarketing = await FeedbackService.instance.confirm({
    header: <Icon name="house" color="selected" />,
    title: tr('take_propetry_offer'),
    desc: tr('take_propetry_offer_message_1'),
    yes: tr('yes'),
    no: tr('not_want'),
    dismissOnBackKeyPress: false,
    dismissOnTouchOutside: false,
  });
  if (wantsMarketing) openMarketing(campaign);
}
