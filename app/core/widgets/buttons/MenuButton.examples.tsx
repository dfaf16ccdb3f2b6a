import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { Icon } from '../icons/Icon.tsx';
import { MenuButton } from './MenuButton.tsx';

const noop = () => {};
const delay = () => new Promise((resolve) => setTimeout(resolve, 1500));

export const WithSlowAction = observer(() => (
  <MenuButton
    aria-label={tr('edit')}
    items={[
      { label: tr('edit'), icon: 'account/edit', onClick: delay },
      { label: tr('delete'), icon: 'states/bin', onClick: noop },
    ]}
  >
    <Icon name="list" size={20} />
  </MenuButton>
));
