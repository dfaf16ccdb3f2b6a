import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { ChoicesList } from './ChoicesList.tsx';

export const Categories = observer(() => {
  const [category, setCategory] = useState<string | undefined>('apartment');
  const items = (['villa', 'apartment', 'land'] as const).map((value) => ({ value, label: tr(value) }));
  const long = tr('Rights and obligations over real estate not documented in the real estate document');
  return <ChoicesList items={[...items, { value: 'long', label: long }]} value={category} onChange={setCategory} />;
});
