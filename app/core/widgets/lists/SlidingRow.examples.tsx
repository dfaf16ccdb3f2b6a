import { useState } from 'react';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { SlidingRow } from './SlidingRow.tsx';

export const AtBothEnds = () => {
  const [done, setDone] = useState('');
  return (
    <div style={{ display: 'grid', gap: '1rem' }}>
      {(['start', 'end'] as const).map((end) => (
        <SlidingRow
          key={end}
          end={end}
          actions={[{ icon: 'states/bin', label: 'delete', onClick: () => setDone(end) }]}
        >
          <RoundedContainer style={{ padding: '2rem' }}>{end}</RoundedContainer>
        </SlidingRow>
      ))}
      <output>{done}</output>
    </div>
  );
};
