import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { RoundedTextArea } from './RoundedTextArea.tsx';

export const Notes = observer(() => {
  const [notes, setNotes] = useState('');
  return (
    <RoundedContainer style={{ padding: '1.6rem' }}>
      <RoundedTextArea label={tr('notes')} placeholder={tr('notes_hint')} value={notes} onChange={setNotes} />
    </RoundedContainer>
  );
});

export const Wrong = observer(() => (
  <RoundedContainer style={{ padding: '1.6rem' }}>
    <RoundedTextArea
      value=""
      onChange={() => {}}
      placeholder={tr('order_del_hint')}
      error={tr('pleaseEnterCancelReason')}
    />
  </RoundedContainer>
));
