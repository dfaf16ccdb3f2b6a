import { useState } from 'react';
import arabic from '../../theme/art/logo/wordmark-ar.svg';
import english from '../../theme/art/logo/wordmark-en.svg';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { RadioChoicesList } from './RadioChoicesList.tsx';

export const Logos = () => {
  const [party, setParty] = useState('ar');
  return (
    <RoundedContainer style={{ padding: '1.6rem' }}>
      <RadioChoicesList
        items={[
          { value: 'ar', label: 'فورلن', imagePath: arabic },
          { value: 'en', label: 'Vorlen', imagePath: english },
        ]}
        value={party}
        onChange={setParty}
      />
    </RoundedContainer>
  );
};
