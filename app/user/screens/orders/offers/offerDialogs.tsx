import { priceText } from '#core/localization/riyals.ts';
import { tr } from '#core/localization/tr.ts';
import type { AppProviderUser } from '#core/models/AppProviderUser.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { FeeRow } from '#core/widgets/payment/FeeRow.tsx';

export const askToAccept = (provider: AppProviderUser) =>
  FeedbackService.instance.confirm({
    header: <Icon name="check" color="action" />,
    title: tr('offer_approved'),
    titleColor: 'action',
    desc: (
      <>
        {tr('offer_approved_msg')}
        <OfferPrice provider={provider} />
      </>
    ),
    dismissOnTouchOutside: false,
  });

/** Shown after an offer was accepted automatically. The user sees its price here for the first time. */
export function showProviderFound(provider: AppProviderUser): void {
  FeedbackService.instance.showMessage({
    kind: 'done',
    title: tr('provider_found'),
    desc: <OfferPrice provider={provider} />,
    button: tr('okey'),
  });
}

const OfferPrice = ({ provider: { fullName = '', offerPrice = 0 } }: { provider: AppProviderUser }) => (
  <FeeRow label={fullName}>{priceText(offerPrice)}</FeeRow>
);

const changes = {
  gone: { title: 'provider_stepped_back', desc: 'provider_stepped_back_msg' },
  repriced: { title: 'offer_price_changed', desc: 'offer_price_changed_msg' },
} as const;

export function showOfferChanged(change: keyof typeof changes): void {
  const { title, desc } = changes[change];
  FeedbackService.instance.showMessage({ kind: 'failure', title: tr(title), desc: tr(desc) });
}
