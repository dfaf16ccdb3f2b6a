import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { AppUser } from '#core/models/AppUser.ts';
import { AdvertiserInfoItem } from '#core/widgets/advertisers/AdvertiserInfoItem.tsx';
import { FilledButton } from '#core/widgets/buttons/FilledButton.tsx';
import { CampaignsList } from '#core/widgets/campaigns/CampaignsList.tsx';
import { BackgroundScreen } from '#core/widgets/frames/BackgroundScreen.tsx';
import { Cards } from '#core/widgets/frames/Cards.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { TitleBar } from '#core/widgets/frames/TitleBar.tsx';
import { LoadingIndicator } from '#core/widgets/LoadingIndicator.tsx';
import { EmptyListText } from '#core/widgets/lists/EmptyListText.tsx';
import { LoadErrorView } from '#core/widgets/lists/LoadErrorView.tsx';
import { Stars } from '#core/widgets/ratings/Stars.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import styles from './AdvertiserDetailsScreen.module.css';
import { AdvertiserDetailsScreenProvider } from './AdvertiserDetailsScreenProvider.ts';
import { AdvertiserFacts } from './AdvertiserFacts.tsx';
import { AdvertiserMenu } from './AdvertiserMenu.tsx';

interface Props {
  advertiserId: string;
  /** Data that the previous screen already has. Shown until the current data is loaded. */
  initialAdvertiser?: AppUser | undefined;
  /** The advertisement from whose page this screen was opened. */
  campaignId?: string | undefined;
}

/** Profile of an advertiser, with facts about their trustworthiness, their rating and their advertisements. */
export const AdvertiserDetailsScreen = observer(function AdvertiserDetailsScreen({
  advertiserId,
  initialAdvertiser,
  campaignId,
}: Props) {
  const page = useStateObject(() => new AdvertiserDetailsScreenProvider(advertiserId, initialAdvertiser));
  const bar = <TitleBar title={tr('advertiser_details')} action={<AdvertiserMenu page={page} />} />;
  return (
    <BackgroundScreen imageHeight={73} imageOverlap={60} header={bar}>
      <Profile page={page} campaignId={campaignId} />
    </BackgroundScreen>
  );
});

interface ProfileProps {
  page: AdvertiserDetailsScreenProvider;
  campaignId: string | undefined;
}

const Profile = observer(function Profile({ page, campaignId }: ProfileProps) {
  const { advertiser, stored, campaigns, activeCampaignsCount, onRateTap } = page;
  if (!advertiser) {
    if (stored.state === 'loading') return <LoadingIndicator />;
    if (stored.state === 'failed') return <LoadErrorView onRetry={stored.start} />;
    return <EmptyListText>{tr('no_data_yet')}</EmptyListText>;
  }
  const { ratingAsUser } = advertiser;
  return (
    <Cards className={styles.page}>
      <RoundedContainer className={styles.card}>
        <AdvertiserInfoItem advertiser={advertiser} campaignId={campaignId} inProfileScreen />
      </RoundedContainer>
      <RoundedContainer className={styles.card}>
        <AdvertiserFacts advertiser={advertiser} paidCommissionsCount={page.paidCommissionsCount.value} />
      </RoundedContainer>
      <RoundedContainer className={styles.rating}>
        <div>
          <h2>
            {tr('the_campaigns')}{' '}
            {activeCampaignsCount.value !== undefined && <bdi>( {activeCampaignsCount.value} )</bdi>}
          </h2>
          <button type="button" className={styles.stars} aria-label={tr('rate_advertiser')} onClick={onRateTap}>
            <Stars value={ratingAsUser} size={16} />
            <bdi>( {(ratingAsUser ?? 0).toFixed(2)} )</bdi>
          </button>
        </div>
        <FilledButton textSize={18} onClick={onRateTap}>
          {tr('rate_advertiser')}
        </FilledButton>
      </RoundedContainer>
      <CampaignsList
        list={campaigns}
        className={styles.campaigns}
        emptyText={tr('no_campaigns_for_advertiser')}
        picture={null}
      />
    </Cards>
  );
});
