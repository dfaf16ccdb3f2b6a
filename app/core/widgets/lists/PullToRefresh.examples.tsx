import { useState } from 'react';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { PullToRefresh } from './PullToRefresh.tsx';

export const ToPull = () => {
  const [times, setTimes] = useState(0);
  const refresh = () =>
    new Promise<void>((done) =>
      setTimeout(() => {
        setTimes((before) => before + 1);
        done();
      }, 800),
    );
  return (
    <div style={{ height: '20rem', overflow: 'auto' }}>
      <PullToRefresh refresh={refresh}>
        {[1, 2, 3, 4, 5].map((card) => (
          <RoundedContainer key={card} style={{ padding: '2rem', marginBlockEnd: '1rem' }}>
            {`${card} · ${times}`}
          </RoundedContainer>
        ))}
      </PullToRefresh>
    </div>
  );
};
