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
  /** The category that the campaign's `categoryCode` refers to. */
  category?: ListingCategory | undefined;
}

/** A campaign in a list. Follows the stored campaign while near the viewport. A tap opens the campaign's page. */
export const CampaignTile = observer(function CampaignTile({ campaign, category }: Props) {
  const tile = useMemo(() => new CampaignTileProvider(campaign), [campaign]);
  return (
    <RenderWhenNear className={styles.place}>
      <CampaignCard tile={tile} category={category} />
    </RenderWhenNear>
  );
});
