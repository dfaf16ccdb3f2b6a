import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { showQeshToast } from './showQeshToast.tsx';
import { Toast } from './Toast.tsx';

export const Success = observer(() => (
  <Toast title={tr('copied_done')} message={tr('copied_done_message')} kind="success" />
));

export const Failure = observer(() => (
  <Toast title={tr('address_not_found')} message={tr('address_not_found_message')} kind="failure" />
));

export const Alert = observer(() => (
  <Toast
    title={tr('Rights and obligations over real estate not documented in the real estate document')}
    message={tr('campaign_terms_1')}
    kind="alert"
  />
));

export const OverTheScreen = observer(() => (
  <UnfilledButton onClick={() => showQeshToast(tr('copied_done'), tr('copied_done_message'), 'success')}>
    {tr('copied_done')}
  </UnfilledButton>
));
