import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { CategoryCache } from '#core/repositories/CategoryCache.ts';
import type { AsyncData } from '#core/widgets/AsyncData.ts';
import { CampaignTile } from '#core/widgets/campaigns/CampaignTile.tsx';
import { RenderWhenNear } from '#core/widgets/lists/RenderWhenNear.tsx';
import { Spinner } from '#core/widgets/Spinner.tsx';
import styles from './SimilarCampaigns.module.css';

/**
 * Similar advertisements. They are loaded when the user scrolls near this section. If there are none, the section is
 * hidden.
 */
export const SimilarCampaigns = observer(function SimilarCampaigns({ similar }: { similar: AsyncData<Campaign[]> }) {
  const { state, value = [] } = similar;
  if (state === 'failed' || (state === 'done' && value.length === 0)) return null;
  return (
    <section className={styles.section}>
      <h2>{tr('similar_campaigns')}</h2>
      {state === 'done' ? (
        <ul>
          {value.map((campaign) => (
            <li key={campaign.id}>
              <CampaignTile campaign={campaign} category={CategoryCache.instance.categoryOf(campaign)} />
            </li>
          ))}
        </ul>
      ) : (
        <RenderWhenNear className={styles.loading}>
          <SearchSpinner similar={similar} />
        </RenderWhenNear>
      )}
    </section>
  );
});

function SearchSpinner({ similar }: { similar: AsyncData<Campaign[]> }) {
  useEffect(() => {
    void similar.start();
  }, [similar]);
  return <Spinner />;
}
