import { useState } from 'react';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { SwipeableRow } from './SwipeableRow.tsx';

export const AtBothEnds = () => {
  const [done, setDone] = useState('');
  return (
    <div style={{ display: 'grid', gap: '1rem' }}>
      {(['start', 'end'] as const).map((end) => (
        <SwipeableRow
          key={end}
          side={end}
          actions={[{ icon: 'states/bin', label: 'delete', onClick: () => setDone(end) }]}
        >
          <RoundedContainer style={{ padding: '2rem' }}>{end}</RoundedContainer>
        </SwipeableRow>
      ))}
      <output>{done}</output>
    </div>
  );
};
