import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { UnfilledButton } from './UnfilledButton.tsx';

const noop = () => {};

export const Blue = observer(() => <UnfilledButton onClick={noop}>{tr('show_details')}</UnfilledButton>);

export const Red = observer(() => (
  <UnfilledButton color="danger" onClick={noop}>
    {tr('cancel_order')}
  </UnfilledButton>
));

export const WithoutAnAction = observer(() => <UnfilledButton>{tr('show_details')}</UnfilledButton>);

export const Busy = observer(() => (
  <UnfilledButton busy onClick={noop}>
    {tr('show_details')}
  </UnfilledButton>
));
