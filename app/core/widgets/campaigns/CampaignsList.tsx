import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import type { Campaign } from '../../models/Campaign.ts';
import { CategoryCache } from '../../repositories/CategoryCache.ts';
import { BouncingDots } from '../BouncingDots.tsx';
import { EmptyListLoader } from '../lists/EmptyListLoader.tsx';
import type { ListProps } from '../lists/ListProps.ts';
import type { PagedList } from '../lists/PagedList.ts';
import { PagedListView } from '../lists/PagedListView.tsx';
import styles from './CampaignsList.module.css';
import { CampaignTile } from './CampaignTile.tsx';
import { uniqueCampaigns } from './uniqueCampaigns.ts';

interface Props<Next> extends Omit<ListProps, 'loading'> {
  list: PagedList<Campaign, Next>;
  /** The advertisements to show. Default: all items of `list`. */
  items?: readonly Campaign[];
}

/**
 * Loads and shows a paged list of advertisements without duplicates: `<CampaignsList list={…} emptyText={tr('…')} />`
 */
export const CampaignsList = observer(function CampaignsList<Next>({
  list,
  items = list.items,
  className,
  ...listProps
}: Props<Next>) {
  const { categoryOf, preload } = CategoryCache.instance;
  useEffect(() => {
    void preload();
  }, [preload]);

  return (
    <PagedListView
      list={list}
      items={uniqueCampaigns(items)}
      {...listProps}
      loading={<EmptyListLoader />}
      loadingMore={<BouncingDots />}
      className={clsx(styles.list, className)}
    >
      {(campaign) => <CampaignTile key={campaign.id} campaign={campaign} category={categoryOf(campaign)} />}
    </PagedListView>
  );
});
