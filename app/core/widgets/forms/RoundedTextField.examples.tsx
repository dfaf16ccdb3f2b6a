import { observer } from 'mobx-react-lite';
import { type ComponentProps, useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { Icon } from '../icons/Icon.tsx';
import { RoundedTextField } from './RoundedTextField.tsx';

function Field({
  start = '',
  ...field
}: { start?: string } & Omit<ComponentProps<typeof RoundedTextField>, 'value' | 'onChange'>) {
  const [value, setValue] = useState(start);
  return (
    <RoundedContainer style={{ padding: '1.6rem' }}>
      <RoundedTextField {...field} value={value} onChange={setValue} />
    </RoundedContainer>
  );
}

export const Empty = observer(() => <Field placeholder={tr('type_here_client_name')} />);

export const WithAName = observer(() => <Field label={tr('client_name')} placeholder={tr('type_here_client_name')} />);

export const WithAnIcon = observer(() => (
  <Field
    placeholder={tr('home_search_adv')}
    leading={<Icon name="magnifying-glass" color="hint" size={16} />}
    type="search"
  />
));

export const Phone = observer(() => (
  <Field label={tr('phone_num')} placeholder="05XXXXXXXX" phone="0" start="0512345678" />
));

export const Price = observer(() => (
  <Field
    label={tr('price')}
    placeholder={tr('type_price_here')}
    amount="standard"
    hasThousandsSeparators
    start="1250000"
    trailing={tr('rial')}
  />
));

export const Wrong = observer(() => (
  <Field label={tr('price')} inputMode="numeric" start="0" error={tr('must_be_non_zero_error')} />
));

export const Disabled = observer(() => <Field label={tr('city')} start="الرياض" disabled />);
