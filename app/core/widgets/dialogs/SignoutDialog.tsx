import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { useEntry } from '../../navigation/EntryContext.ts';
import { Icon } from '../icons/Icon.tsx';
import { CustomAlertDialog } from './CustomAlertDialog.tsx';

export const SignoutDialog = observer(function SignoutDialog({ signOut }: { signOut: () => void }) {
  const dialog = useEntry();
  return (
    <CustomAlertDialog
      picture={<Icon name="states/sad" color="danger" />}
      title={tr('sign_out')}
      titleColor="danger"
      posBtnTxt={tr('yes')}
      posBtnColor="danger"
      posBtnPressed={signOut}
      negBtnTxt={tr('cancel')}
      negBtnPressed={() => dialog.close()}
    >
      {tr('sign_out_msg')}
    </CustomAlertDialog>
  );
});
