import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import noNetwork from '../../theme/art/states/no-network.svg';
import { RetryButton } from '../buttons/RetryButton.tsx';
import { EmptyListText } from './EmptyListText.tsx';

/** Shown in place of content that could not be loaded. */
export const LoadErrorView = observer(function LoadErrorView({ onRetry }: { onRetry: () => void }) {
  return (
    <EmptyListText picture={noNetwork} action={<RetryButton onRetry={onRetry} />}>
      {tr('please_check_your_internet_connection')}
    </EmptyListText>
  );
});
