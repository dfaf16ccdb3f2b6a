import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { Icon } from '../icons/Icon.tsx';
import { RoundButton } from './RoundButton.tsx';

const noop = () => {};

export const Off = observer(() => (
  <RoundButton label={tr('show_on_map')} onClick={noop}>
    <Icon name="map" size={17} />
  </RoundButton>
));

export const On = observer(() => (
  <RoundButton label={tr('show_on_map')} isOn onClick={noop}>
    <Icon name="map" size={17} />
  </RoundButton>
));

export const Busy = observer(() => (
  <RoundButton label={tr('show_on_map')} busy onClick={noop}>
    <Icon name="map" size={17} />
  </RoundButton>
));
