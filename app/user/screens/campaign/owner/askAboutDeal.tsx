// What advertisers are asked about a deal. Only the buttons answer; the answer is absent when the question went away with
// its screen.

import { tr } from '#core/localization/tr.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';

const { instance: feedback } = FeedbackService;

const look = {
  header: <Icon name="sack-dollar" color="action" />,
  textBtnSize: 14,
  dismissOnBackKeyPress: false,
  dismissOnTouchOutside: false,
};

export const askForDeal = () =>
  feedback.ask({
    ...look,
    title: tr('Did the deal happen?'),
    desc: tr('campaign_deleted_message'),
    yes: tr('yes'),
    no: tr('no'),
  });

export const askForFees = () =>
  feedback.tell({
    ...look,
    header: <Icon name="sack-dollar" color="title" />,
    title: tr('fees_payment'),
    desc: tr('fees_payment_message'),
    button: tr('fees_payment'),
  }).result;

export const askWhetherToPayNow = () =>
  feedback.ask({
    ...look,
    title: tr('campaign_deleted'),
    desc: tr('campaign_deleted_message'),
    yes: tr('fees_payment'),
    no: tr('pay later'),
  });
