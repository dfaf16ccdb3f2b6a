import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { NumberCounterButtons } from './NumberCounterButtons.tsx';

const Row = ({ title, start, ...labels }: { title: string; start: number; zeroLabel?: string; unitLabel?: string }) => {
  const [value, setValue] = useState(start);
  return (
    <RoundedContainer style={{ display: 'flex', alignItems: 'center', padding: '1.2rem' }}>
      <span style={{ flex: 1 }}>{title}</span>
      <NumberCounterButtons value={value} onChange={setValue} {...labels} />
    </RoundedContainer>
  );
};

export const Rooms = observer(() => <Row title={tr('rooms')} start={3} />);

export const Age = observer(() => <Row title={tr('building_age')} start={0} zeroLabel={tr('less_than_year')} />);

export const Street = observer(() => <Row title={tr('street_wide')} start={12} unitLabel={tr('meter')} />);

export const LargeNumber = observer(() => <Row title={tr('rooms')} start={1234567890} />);
