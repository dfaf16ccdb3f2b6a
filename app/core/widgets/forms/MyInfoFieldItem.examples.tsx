import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { Icon } from '../icons/Icon.tsx';
import { MyInfoFieldItem } from './MyInfoFieldItem.tsx';

export const Editing = observer(() => {
  const [email, setEmail] = useState('');
  return (
    <RoundedContainer style={{ padding: '1.6rem' }}>
      <MyInfoFieldItem
        type="email"
        placeholder={tr('email')}
        leading={<Icon name="envelope" color="hint" size={18} />}
        value={email}
        onChange={setEmail}
      />
    </RoundedContainer>
  );
});

export const Reading = observer(() => (
  <RoundedContainer style={{ padding: '1.6rem' }}>
    <MyInfoFieldItem
      placeholder={tr('phone_num')}
      leading={<Icon name="phone" color="hint" size={18} />}
      value="+966512345678"
      onChange={() => {}}
      disabled
    />
  </RoundedContainer>
));
