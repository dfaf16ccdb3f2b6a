import { useState } from 'react';
import albilad from '../../theme/art/stand-ins/bank-albilad.svg';
import shl from '../../theme/art/stand-ins/shl.svg';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { RadioChoicesList } from './RadioChoicesList.tsx';

export const Logos = () => {
  const [party, setParty] = useState('shl');
  return (
    <RoundedContainer style={{ padding: '1.6rem' }}>
      <RadioChoicesList
        items={[
          { value: 'shl', label: 'SHL', imagePath: shl },
          { value: 'albilad', label: 'Bank Albilad', imagePath: albilad },
        ]}
        value={party}
        onChange={setParty}
      />
    </RoundedContainer>
  );
};
