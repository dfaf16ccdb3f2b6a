import { observer } from 'mobx-react-lite';
import type { ComponentProps } from 'react';
import { tr } from '../../localization/tr.ts';
import { AppProviderUser } from '../../models/AppProviderUser.ts';
import { OfferInfoItem } from './OfferInfoItem.tsx';

const noop = () => {};
const reem = { fullName: 'ريم العسيري', ratingAsProvider: 4.5, isProviderVerified: true };

const offer = (
  user: Partial<AppProviderUser>,
  { serviceName, ...item }: Partial<ComponentProps<typeof OfferInfoItem>> = {},
) =>
  observer(() => (
    <OfferInfoItem
      user={new AppProviderUser(user)}
      serviceName={serviceName ?? tr('photoRequest')}
      offerPrice={4200}
      onAccept={noop}
      showDetails={noop}
      {...item}
    />
  ));

export const Offer = offer(reem);
export const NeitherRatedNorVerified = offer({ fullName: 'يوسف الزهراني' }, { offerPrice: undefined });
export const CannotBeAccepted = offer(reem, { onAccept: undefined });
export const OnItsOwnPage = offer(reem, { showDetails: undefined });
export const VeryLong = offer(
  { ...reem, fullName: 'روافد الشرق للخدمات العقارية '.repeat(5) },
  { offerPrice: 1_234_567_890, serviceName: 'خدمة '.repeat(20) },
);
