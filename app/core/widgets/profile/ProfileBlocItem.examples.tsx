import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { SettingsItem } from '../frames/SettingsItem.tsx';
import { Icon } from '../icons/Icon.tsx';
import { ProfileBlocItem } from './ProfileBlocItem.tsx';
import { ProfileIconImage } from './ProfileIconImage.tsx';
import { ProfileIconItem } from './ProfileIconItem.tsx';

const nothing = () => {};

export const Doors = observer(() => (
  <ProfileBlocItem blocTitle={tr('account_information')}>
    <div style={{ display: 'grid', gridTemplateColumns: 'repeat(4, 1fr)', gap: '0.8rem' }}>
      <ProfileIconItem icon="account/ads" label={tr('my_ads')} onTap={nothing} />
      <ProfileIconItem icon="account/favourites" label={tr('favourite')} onTap={nothing} />
      <ProfileIconItem icon="account/rating" label={tr('rates')} onTap={nothing} />
      <ProfileIconItem icon="account/money" label={tr('account_financial_move')} onTap={nothing} />
    </div>
  </ProfileBlocItem>
));

export const Rows = observer(() => (
  <ProfileBlocItem blocTitle={tr('account_about_kpf')}>
    <SettingsItem
      leading={<ProfileIconImage icon="account/services" />}
      title={tr('services_directory')}
      trailing={<Icon name="chevron-right" color="hint" directional />}
      onTap={nothing}
    />
  </ProfileBlocItem>
));
