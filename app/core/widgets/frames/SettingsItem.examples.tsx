import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { Icon } from '../icons/Icon.tsx';
import { SettingsItem } from './SettingsItem.tsx';

export const WithAnArrow = observer(() => (
  <SettingsItem
    title={tr('privacy_policy')}
    trailing={<Icon name="chevron-right" color="hint" directional />}
    onTap={() => {}}
  />
));

export const WithAText = observer(() => (
  <SettingsItem title={tr('app_language')} trailing={tr('vorlen')} onTap={() => {}} />
));

export const ReadOnly = observer(() => <SettingsItem title={tr('app_version')} trailing="1.0.0" />);
