import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { NormalAppBar } from './NormalAppBar.tsx';

export const Settings = observer(() => <NormalAppBar title={tr('account_settings')} />);

export const LongTitle = observer(() => <NormalAppBar title={tr('search_location_on_map')} />);
