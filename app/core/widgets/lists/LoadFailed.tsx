import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import noNetwork from '../../theme/art/states/no-network.svg';
import { TryAgain } from '../buttons/TryAgain.tsx';
import { EmptyListText } from './EmptyListText.tsx';

/** Shown in place of content that could not be loaded. */
export const LoadFailed = observer(function LoadFailed({ tryAgain }: { tryAgain: () => void }) {
  return (
    <EmptyListText picture={noNetwork} action={<TryAgain tryAgain={tryAgain} />}>
      {tr('please_check_your_internet_connection')}
    </EmptyListText>
  );
});
