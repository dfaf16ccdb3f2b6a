import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { Icon } from '../icons/Icon.tsx';
import { FilledButton } from './FilledButton.tsx';

const noop = () => {};

export const MainAction = observer(() => <FilledButton onClick={noop}>{tr('send')}</FilledButton>);

export const WithAnIcon = observer(() => (
  <FilledButton leading={<Icon name="check" />} textSize={18} onClick={noop}>
    {tr('confirm')}
  </FilledButton>
));

export const Destructive = observer(() => (
  <FilledButton color="danger" textSize={18} onClick={noop}>
    {tr('delete')}
  </FilledButton>
));

export const Secondary = observer(() => (
  <FilledButton color="secondary" textColor="text" textSize={18} onClick={noop}>
    {tr('cancel')}
  </FilledButton>
));

export const WithoutAnAction = observer(() => <FilledButton textSize={18}>{tr('send')}</FilledButton>);

export const BusyAfterATap = observer(() => {
  const [busy, setBusy] = useState(false);
  return (
    <FilledButton busy={busy} textSize={18} onClick={() => setBusy(true)}>
      {tr('publish_campaign')}
    </FilledButton>
  );
});

export const LongText = observer(() => (
  <FilledButton textSize={18} onClick={noop}>
    {tr('Rights and obligations over real estate not documented in the real estate document')}
  </FilledButton>
));
