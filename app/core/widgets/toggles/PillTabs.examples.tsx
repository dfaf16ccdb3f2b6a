import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { PillTabs } from './PillTabs.tsx';
import { SlidingPages } from './SlidingPages.tsx';

export const WithPages = observer(() => {
  const [page, setPage] = useState(0);
  const labels = [tr('all'), tr('for_sale'), tr('for_rent')];
  return (
    <RoundedContainer style={{ padding: '1.6rem' }}>
      <PillTabs labels={labels} selectedIndex={page} onChange={setPage} />
      <div style={{ height: '12rem' }}>
        <SlidingPages page={page} onSwipe={setPage}>
          {labels.map((label) => (
            <p key={label} style={{ display: 'grid', placeItems: 'center', height: '100%' }}>
              {label}
            </p>
          ))}
        </SlidingPages>
      </div>
    </RoundedContainer>
  );
});

export const Blue = observer(() => {
  const [page, setPage] = useState(1);
  return (
    <PillTabs
      labels={[tr('district_rates'), tr('average_prices')]}
      selectedIndex={page}
      onChange={setPage}
      color="selected"
    />
  );
});
