import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { SwitchRow } from './SwitchRow.tsx';

export const Question = observer(() => {
  const [value, setValue] = useState(false);
  return (
    <SwitchRow value={value} onChange={setValue}>
      {tr('is_your_first_building')}
    </SwitchRow>
  );
});
