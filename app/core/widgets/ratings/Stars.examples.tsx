import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { Stars, StarsField } from './Stars.tsx';

export const RoundedUp = () => (
  <div style={{ display: 'grid', justifyItems: 'start', gap: '0.8rem' }}>
    {[0, 2.5, 3.5, 3.6, 4.33, 5].map((value) => (
      <Stars key={value} value={value} size={20} roundsUp />
    ))}
  </div>
);

export const NotRoundedUp = () => <Stars value={3.6} />;

export const WithoutAValue = () => <Stars value={undefined} size={10} spacing={2} />;

export const ToTap = observer(() => {
  const [value, setValue] = useState(0);
  return <StarsField label={tr('rate_advertiser')} value={value} onChange={setValue} />;
});
