import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { EntryFeesItem } from './EntryFeesItem.tsx';

export const AnnualFee = observer(() => (
  <EntryFeesItem title={tr('entry_price')} subtitle={tr('entry_fee_cont')} value={`500 ${tr('rial')}`} />
));
