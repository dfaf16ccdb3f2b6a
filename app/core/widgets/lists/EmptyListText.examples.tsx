import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import emptyList from '../../theme/art/states/empty-list.svg';
import { FilledButton } from '../buttons/FilledButton.tsx';
import { EmptyListText } from './EmptyListText.tsx';

export const TextAlone = observer(() => <EmptyListText>{tr('no_orders')}</EmptyListText>);

export const WithAPicture = observer(() => (
  <EmptyListText picture={emptyList}>{tr('no_favourites_found')}</EmptyListText>
));

export const WithAnAction = observer(() => (
  <EmptyListText
    picture={emptyList}
    action={
      <FilledButton textSize={18} onClick={() => {}}>
        {tr('app_nav_menu_add_campaign')}
      </FilledButton>
    }
  >
    {tr('no_data_yet')}
  </EmptyListText>
));
