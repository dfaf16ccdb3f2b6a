import { isBottomScreen, navigateNamedRemoveUntil, returnTo } from '#core/navigation/navigation.ts';
import type { PaymentCase } from '#wire/fees.ts';

/** Differences between campaigns from the fixed steps and campaigns with a form when they are closed or deleted. */
interface ClosingRules {
  /** Payment case of the commission after a completed deal. */
  completionPaymentCase: PaymentCase;
  /** Whether a campaign with an earlier payment under review is deleted only after its commission is paid. */
  isDeletedAfterPayment: boolean;
  /** Whether the user returns to the previous list after deleting the campaign and paying immediately. */
  returnsAfterPaying: boolean;
  /** Whether the advertiser gets a notification about the deletion. */
  isNotified: boolean;
  /** Navigation after the campaign is off the market. */
  afterCompleting(): void;
  afterDeleting(): void;
  afterPayLater(): void;
}

const goHome = () => void returnTo(isBottomScreen);

export const classicClosingRules: ClosingRules = {
  completionPaymentCase: 'CampaignCommission',
  isDeletedAfterPayment: false,
  returnsAfterPaying: true,
  isNotified: false,
  afterCompleting: goHome,
  afterDeleting: goHome,
  afterPayLater: goHome,
};

export const formClosingRules: ClosingRules = {
  completionPaymentCase: 'DeletedCampaignCommission',
  isDeletedAfterPayment: true,
  returnsAfterPaying: false,
  isNotified: true,
  afterCompleting: () => {},
  afterDeleting: () => navigateNamedRemoveUntil('/MyCampaignsScreen', isBottomScreen),
  afterPayLater: goHome,
};
