import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { AppUser } from '#core/models/AppUser.ts';
import { Section } from './Section.tsx';

interface Props {
  /** Absent until the person has been read. */
  advertiser: AppUser | undefined;
  campaignId: string;
}

/** Who offers it. */
export const AdvertiserSection = observer(function AdvertiserSection({ advertiser }: Props) {
  return <Section title={tr('advertiser_details')}>{advertiser?.fullName}</Section>;
});
