import { isFirst, navigateNamedRemoveUntil, returnTo } from '#core/navigation/navigation.ts';
import type { PaymentCase } from '#wire/fees.ts';

/** What differs between campaigns of the fixed steps and those with a form when their advertiser ends them. */
interface Ending {
  /** What the commission is paid as when the deal is done. */
  completedAs: PaymentCase;
  /** With an earlier payment under review, one that is deleted stays on the market until its commission is paid. */
  staysUntilPaid: boolean;
  /** After paying for the deal at once, people are in the list that they came from. */
  returnsAfterPaying: boolean;
  /** The advertiser gets a notification that it is deleted. */
  isNotified: boolean;
  /** Where each way leads once it is off the market. */
  afterCompleting(): void;
  afterDeleting(): void;
  afterPayLater(): void;
}

const goHome = () => void returnTo(isFirst);

export const classicEnding: Ending = {
  completedAs: 'CampaignCommission',
  staysUntilPaid: false,
  returnsAfterPaying: true,
  isNotified: false,
  afterCompleting: goHome,
  afterDeleting: goHome,
  afterPayLater: goHome,
};

export const formEnding: Ending = {
  completedAs: 'DeletedCampaignCommission',
  staysUntilPaid: true,
  returnsAfterPaying: false,
  isNotified: true,
  afterCompleting: () => {},
  afterDeleting: () => navigateNamedRemoveUntil('/MyCampaignsScreen', isFirst),
  afterPayLater: goHome,
};
