import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { Campaign } from '../../models/Campaign.ts';
import { PagedList } from '../lists/PagedList.ts';
import { useStateObject } from '../useStateObject.ts';
import { CampaignsList } from './CampaignsList.tsx';

const stored = ['listing701', 'listing707', 'listing709', 'listing707'].map((id) => new Campaign({ id }));

const listOf = (campaigns: Campaign[]) =>
  observer(() => {
    const list = useStateObject(() => new PagedList(async () => ({ items: campaigns })));
    return <CampaignsList list={list} emptyText={tr('no_results')} />;
  });

export const WithoutDuplicates = listOf(stored);
export const Empty = listOf([]);
