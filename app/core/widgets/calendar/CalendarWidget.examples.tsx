import { useState } from 'react';
import { Timestamp } from '#wire/values.ts';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { CalendarWidget } from './CalendarWidget.tsx';

const now = new Date();
const reservedDays = [4, 5, 6, 17].map((day) =>
  Timestamp.fromDate(new Date(now.getFullYear(), now.getMonth(), day, 23, 30)),
);

export const Editable = () => {
  const [addedDays, setAddedDays] = useState<Timestamp[]>([]);
  return (
    <RoundedContainer style={{ padding: '1.2rem' }}>
      <CalendarWidget reservedDays={reservedDays} addedDays={addedDays} onChange={setAddedDays} />
      <output dir="ltr">{addedDays.map((day) => day.toDate().toLocaleString('en')).join(' + ')}</output>
    </RoundedContainer>
  );
};

export const ReadOnly = () => (
  <RoundedContainer style={{ padding: '1.2rem' }}>
    <CalendarWidget reservedDays={reservedDays} />
  </RoundedContainer>
);
