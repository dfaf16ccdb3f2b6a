import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { NumberCounterButtons } from './NumberCounterButtons.tsx';

const Row = ({ title, start, ...labels }: { title: string; start: number; zeroLabel?: string; unitLabel?: string }) => {
  const [value, setValue] = useState(start);
  return (
    <div style={{ display: 'flex', justifyContent: 'space-between', padding: '1.2rem', background: 'white' }}>
      {title}
      <NumberCounterButtons value={value} onChange={setValue} {...labels} />
    </div>
  );
};

export const Rooms = observer(() => <Row title={tr('rooms')} start={3} />);

export const Age = observer(() => <Row title={tr('building_age')} start={0} zeroLabel={tr('less_than_year')} />);

export const Street = observer(() => <Row title={tr('street_wide')} start={12} unitLabel={tr('meter')} />);

export const LargeNumber = observer(() => <Row title={tr('rooms')} start={1234567890} />);
