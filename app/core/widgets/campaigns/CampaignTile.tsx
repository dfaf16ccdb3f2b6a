import { observer } from 'mobx-react-lite';
import { useMemo } from 'react';
import type { Campaign } from '../../models/Campaign.ts';
import type { ListingCategory } from '../../models/ListingCategory.ts';
import { RenderWhenNear } from '../lists/RenderWhenNear.tsx';
import { CampaignCard } from './CampaignCard.tsx';
import styles from './CampaignTile.module.css';
import { CampaignTileProvider } from './CampaignTileProvider.ts';

interface Props {
  campaign: Campaign;
  /** The category with the advertisement's `categoryCode`. */
  category?: ListingCategory | undefined;
}

/** An advertisement in a list. It is kept up to date while it is near the viewport. A tap opens its page. */
export const CampaignTile = observer(function CampaignTile({ campaign, category }: Props) {
  const tile = useMemo(() => new CampaignTileProvider(campaign), [campaign]);
  return (
    <RenderWhenNear className={styles.place}>
      <CampaignCard tile={tile} category={category} />
    </RenderWhenNear>
  );
});
