import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import noNetwork from '../../theme/art/states/no-network.svg';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { useOnReturn } from '../useOnReturn.ts';
import { EmptyListText } from './EmptyListText.tsx';

/** In place of what could not be loaded. */
export const LoadFailed = observer(function LoadFailed({ tryAgain }: { tryAgain: () => void }) {
  useOnReturn(tryAgain);
  return (
    <EmptyListText picture={noNetwork} action={<UnfilledButton onClick={tryAgain}>{tr('reload')}</UnfilledButton>}>
      {tr('please_check_your_internet_connection')}
    </EmptyListText>
  );
});
