import { observer } from 'mobx-react-lite';
import { useId, useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { CustomSwitchButton } from './CustomSwitchButton.tsx';

const Agreement = observer(({ start, size }: { start: boolean; size?: number }) => {
  const id = useId();
  const [value, setValue] = useState(start);
  return (
    <label htmlFor={id} style={{ display: 'flex', alignItems: 'center', gap: '1.2rem' }}>
      <CustomSwitchButton id={id} value={value} onChange={setValue} size={size} />
      {tr('terms_conditions')}
    </label>
  );
});

export const On = () => <Agreement start />;

export const Off = () => <Agreement start={false} />;

export const Small = () => <Agreement start size={40} />;

export const Disabled = observer(() => (
  <CustomSwitchButton value onChange={() => {}} disabled aria-label={tr('terms_conditions')} />
));
