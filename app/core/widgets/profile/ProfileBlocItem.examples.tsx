import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { SettingsItem } from '../frames/SettingsItem.tsx';
import { Icon } from '../icons/Icon.tsx';
import { ProfileBlocItem } from './ProfileBlocItem.tsx';
import { ProfileIconImage } from './ProfileIconImage.tsx';
import { ProfileIconItem } from './ProfileIconItem.tsx';

const noop = () => {};

export const Links = observer(() => (
  <ProfileBlocItem blocTitle={tr('account_information')}>
    <div style={{ display: 'grid', gridTemplateColumns: 'repeat(4, 1fr)', gap: '0.8rem' }}>
      <ProfileIconItem icon="account/ads" label={tr('my_ads')} onTap={noop} />
      <ProfileIconItem icon="account/favourites" label={tr('favourite')} onTap={noop} />
      <ProfileIconItem icon="account/rating" label={tr('rates')} onTap={noop} />
      <ProfileIconItem icon="account/money" label={tr('account_financial_move')} onTap={noop} />
    </div>
  </ProfileBlocItem>
));

export const Rows = observer(() => (
  <ProfileBlocItem blocTitle={tr('account_about_kpf')}>
    <SettingsItem
      leading={<ProfileIconImage icon="account/services" />}
      title={tr('services_directory')}
      trailing={<Icon name="chevron-right" color="hint" directional />}
      onTap={noop}
    />
  </ProfileBlocItem>
));
