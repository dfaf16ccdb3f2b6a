import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { AppUser } from '#core/models/AppUser.ts';
import { AdvertiserInfoItem } from '#core/widgets/advertisers/AdvertiserInfoItem.tsx';
import styles from './AdvertiserSection.module.css';
import { Section } from './Section.tsx';

interface Props {
  /** Absent while loading. */
  advertiser: AppUser | undefined;
  campaignId: string;
}

export const AdvertiserSection = observer(function AdvertiserSection({ advertiser, campaignId }: Props) {
  return (
    <Section title={tr('advertiser_details')}>
      <div className={styles.place}>
        {advertiser && <AdvertiserInfoItem advertiser={advertiser} campaignId={campaignId} />}
      </div>
    </Section>
  );
});
