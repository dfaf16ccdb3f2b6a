import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { UnfilledButton } from './UnfilledButton.tsx';

const nothing = () => {};

export const Blue = observer(() => <UnfilledButton onClick={nothing}>{tr('show_details')}</UnfilledButton>);

export const Red = observer(() => (
  <UnfilledButton color="danger" onClick={nothing}>
    {tr('cancel_order')}
  </UnfilledButton>
));

export const WithoutAnAction = observer(() => <UnfilledButton>{tr('show_details')}</UnfilledButton>);

export const Busy = observer(() => (
  <UnfilledButton busy onClick={nothing}>
    {tr('show_details')}
  </UnfilledButton>
));
