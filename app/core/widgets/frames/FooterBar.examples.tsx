import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { FilledButton } from '../buttons/FilledButton.tsx';
import { FooterBar } from './FooterBar.tsx';

const noop = () => {};

export const TwoButtons = observer(() => (
  <FooterBar>
    <FilledButton textSize={18} onClick={noop}>
      {tr('calculate_price')}
    </FilledButton>
    <FilledButton textSize={18} color="title" onClick={noop}>
      {tr('real_funding')}
    </FilledButton>
  </FooterBar>
));
