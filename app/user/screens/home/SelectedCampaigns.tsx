import { observer } from 'mobx-react-lite';
import { CampaignTile } from '#core/widgets/campaigns/CampaignTile.tsx';
import styles from './HomeScreen.module.css';
import type { HomeScreenProvider } from './HomeScreenProvider.ts';

/** Cards of the advertisements that were selected on the map. */
export const SelectedCampaigns = observer(function SelectedCampaigns({ home }: { home: HomeScreenProvider }) {
  return (
    <ul className={styles.cards}>
      {home.selection.selectedCampaigns.map((campaign) => (
        <li key={campaign.id}>
          <CampaignTile campaign={campaign} category={home.search.categoryOf(campaign)} />
        </li>
      ))}
    </ul>
  );
});
