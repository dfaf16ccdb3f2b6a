import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { Icon } from '../icons/Icon.tsx';
import { RoundButton } from './RoundButton.tsx';

const nothing = () => {};

export const Off = observer(() => (
  <RoundButton label={tr('show_on_map')} onClick={nothing}>
    <Icon name="map" size={17} />
  </RoundButton>
));

export const On = observer(() => (
  <RoundButton label={tr('show_on_map')} isOn onClick={nothing}>
    <Icon name="map" size={17} />
  </RoundButton>
));

export const Busy = observer(() => (
  <RoundButton label={tr('show_on_map')} busy onClick={nothing}>
    <Icon name="map" size={17} />
  </RoundButton>
));
