import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { FilledButton } from '../buttons/FilledButton.tsx';
import { FooterBar } from './FooterBar.tsx';

const nothing = () => {};

export const TwoButtons = observer(() => (
  <FooterBar>
    <FilledButton textSize={18} onClick={nothing}>
      {tr('calculate_price')}
    </FilledButton>
    <FilledButton textSize={18} color="title" onClick={nothing}>
      {tr('real_funding')}
    </FilledButton>
  </FooterBar>
));
