import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { openDialog } from '../../navigation/navigation.ts';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { Icon } from '../icons/Icon.tsx';
import { CustomAlertDialog } from './CustomAlertDialog.tsx';

const noop = () => {};

export const Confirmation = observer(() => (
  <CustomAlertDialog
    picture={<Icon name="states/success" color="action" />}
    title={tr('campaign_added')}
    titleColor="title"
    posBtnTxt={tr('ok')}
    posBtnPressed={noop}
  >
    {tr('campaign_added_message')}
  </CustomAlertDialog>
));

export const Question = observer(() => (
  <CustomAlertDialog
    picture={<Icon name="states/bin" color="danger" />}
    title={tr('campaign_delete')}
    titleColor="danger"
    posBtnTxt={tr('delete')}
    posBtnColor="danger"
    posBtnPressed={noop}
    negBtnTxt={tr('cancel')}
    negBtnPressed={noop}
  >
    {tr('campaign_delete_message')}
  </CustomAlertDialog>
));

export const WithoutButtons = observer(() => (
  <CustomAlertDialog picture={<Icon name="states/alert" color="hint" />} title={tr('not_allowed_process')}>
    {tr('not_allowed_process_message')}
  </CustomAlertDialog>
));

export const SecondButtonWithoutAnAction = observer(() => (
  <CustomAlertDialog
    picture={<Icon name="states/refresh" color="action" />}
    title={tr('Pending')}
    posBtnTxt={tr('go_to_payment')}
    posBtnPressed={noop}
    negBtnTxt={tr('cancel')}
    textBtnSize={12}
  >
    {tr('want_pay_again')}
  </CustomAlertDialog>
));

export const OverTheScreen = observer(() => (
  <UnfilledButton
    onClick={() =>
      openDialog((dialog) => (
        <CustomAlertDialog
          picture={<Icon name="states/sad" color="action" />}
          title={tr('skip_payment')}
          posBtnTxt={tr('go_financial_movement')}
          posBtnPressed={() => dialog.close()}
          negBtnTxt={tr('not_now')}
          negBtnPressed={() => dialog.close()}
          textBtnSize={14}
        >
          {tr('skip_payment_msg')}
        </CustomAlertDialog>
      ))
    }
  >
    {tr('show details')}
  </UnfilledButton>
));
