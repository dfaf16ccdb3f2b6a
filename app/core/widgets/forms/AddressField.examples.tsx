import { useState } from 'react';
import { language } from '../../localization/language.ts';
import { GoogleMapsRepo } from '../../repositories/GoogleMapsRepo.ts';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { AddressField } from './AddressField.tsx';

export const FindsAPlace = () => {
  const [text, setText] = useState('');
  const [place, setPlace] = useState('');

  async function find(address: string) {
    const point = await GoogleMapsRepo.instance.getLocationFromAddress(address, language.code).catch(() => undefined);
    setPlace(point ? `${point.latitude}, ${point.longitude}` : '–');
  }

  return (
    <RoundedContainer style={{ minHeight: '32rem', padding: '1.6rem' }}>
      <AddressField value={text} onChange={setText} onSubmit={find} />
      <output dir="ltr">{place}</output>
    </RoundedContainer>
  );
};
