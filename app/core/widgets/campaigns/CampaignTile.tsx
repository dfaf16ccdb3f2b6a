import { observer } from 'mobx-react-lite';
import { useMemo } from 'react';
import type { Campaign } from '../../models/Campaign.ts';
import type { ListingCategory } from '../../models/ListingCategory.ts';
import { NearScreen } from '../lists/NearScreen.tsx';
import { CampaignCard } from './CampaignCard.tsx';
import styles from './CampaignTile.module.css';
import { CampaignTileProvider } from './CampaignTileProvider.ts';

interface Props {
  campaign: Campaign;
  /** What the campaign's category code stands for. */
  category?: ListingCategory | undefined;
}

/** A campaign in a list. It follows the stored one while it is near the screen, and a tap opens its page. */
export const CampaignTile = observer(function CampaignTile({ campaign, category }: Props) {
  const tile = useMemo(() => new CampaignTileProvider(campaign), [campaign]);
  return (
    <NearScreen className={styles.place}>
      <CampaignCard tile={tile} category={category} />
    </NearScreen>
  );
});
