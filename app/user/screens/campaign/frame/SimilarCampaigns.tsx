import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { KnownCategories } from '#core/repositories/KnownCategories.ts';
import { CampaignTile } from '#core/widgets/campaigns/CampaignTile.tsx';
import { NearScreen } from '#core/widgets/lists/NearScreen.tsx';
import type { Reading } from '#core/widgets/Reading.ts';
import { Spinner } from '#core/widgets/Spinner.tsx';
import styles from './SimilarCampaigns.module.css';

/** Similar campaigns. The search starts when the section is scrolled near the screen. Without results, it is hidden. */
export const SimilarCampaigns = observer(function SimilarCampaigns({ similar }: { similar: Reading<Campaign[]> }) {
  const { state, value = [] } = similar;
  if (state === 'failed' || (state === 'done' && value.length === 0)) return null;
  return (
    <section className={styles.strip}>
      <h2>{tr('similar_campaigns')}</h2>
      {state === 'done' ? (
        <ul>
          {value.map((campaign) => (
            <li key={campaign.id}>
              <CampaignTile campaign={campaign} category={KnownCategories.instance.categoryOf(campaign)} />
            </li>
          ))}
        </ul>
      ) : (
        <NearScreen className={styles.waiting}>
          <SearchSpinner similar={similar} />
        </NearScreen>
      )}
    </section>
  );
});

function SearchSpinner({ similar }: { similar: Reading<Campaign[]> }) {
  useEffect(() => {
    void similar.start();
  }, [similar]);
  return <Spinner />;
}
