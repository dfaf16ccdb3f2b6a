import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { ChoicesButtonsPicker } from './ChoicesButtonsPicker.tsx';

const networks = ['stc', 'mobily', 'zain'] as const;
type Network = (typeof networks)[number];

const card = { padding: '1.6rem' };

export const One = observer(() => {
  const [category, setCategory] = useState<string>('land');
  return (
    <RoundedContainer style={card}>
      <ChoicesButtonsPicker
        choices={[
          { value: '', label: tr('all_categories') },
          ...(['villa', 'apartment', 'land'] as const).map((value) => ({ value, label: tr(value) })),
        ]}
        value={category}
        onChange={setCategory}
        borderRadius={20}
      />
    </RoundedContainer>
  );
});

export const NoneChosenYet = observer(() => {
  const [account, setAccount] = useState<number>();
  return (
    <RoundedContainer style={card}>
      <ChoicesButtonsPicker
        choices={[tr('sign_up_user'), tr('sign_up_intermediary')].map((label, value) => ({ value, label }))}
        value={account}
        onChange={setAccount}
        buttonWidth={105}
        selectedColor="action"
      />
    </RoundedContainer>
  );
});

export const Several = observer(() => {
  const [covered, setCovered] = useState<Network[]>(['stc']);
  return (
    <RoundedContainer style={card}>
      <ChoicesButtonsPicker
        isMultiple
        choices={networks.map((value) => ({ value, label: tr(value) }))}
        value={covered}
        onChange={setCovered}
      />
    </RoundedContainer>
  );
});

export const Outlined = observer(() => {
  const [kind, setKind] = useState('special');
  return (
    <RoundedContainer style={card}>
      <ChoicesButtonsPicker
        choices={[
          { value: 'normal', label: tr('normal'), color: 'selected' },
          { value: 'special', label: tr('special'), color: 'special' },
        ]}
        value={kind}
        onChange={setKind}
      />
    </RoundedContainer>
  );
});

export const Prices = observer(() => {
  const [contract, setContract] = useState('housing');
  return (
    <RoundedContainer style={card}>
      <ChoicesButtonsPicker
        choices={[
          { value: 'housing', label: tr('residential'), price: 250 },
          { value: 'commercial', label: tr('commercial'), price: 400 },
        ]}
        value={contract}
        onChange={setContract}
      />
    </RoundedContainer>
  );
});
