// What advertisers are asked about a deal. Only the buttons answer; the answer is absent when the question went away with
// its screen.

import type { TextKey } from '#core/localization/texts/keys.ts';
import { tr } from '#core/localization/tr.ts';
import { openDialog } from '#core/navigation/navigation.ts';
import { CustomAlertDialog } from '#core/widgets/dialogs/CustomAlertDialog.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';

export const askForDeal = () => ask('Did the deal happen?', 'campaign_deleted_message', 'yes', 'no');

export const askForFees = () => ask('fees_payment', 'fees_payment_message', 'fees_payment');

export const askWhetherToPayNow = () =>
  ask('campaign_deleted', 'campaign_deleted_message', 'fees_payment', 'pay later');

function ask(title: TextKey, message: TextKey, yes: TextKey, no?: TextKey): Promise<boolean | undefined> {
  const dialog = openDialog<boolean>(
    (question) => (
      <CustomAlertDialog
        picture={<Icon name="sack-dollar" color="action" />}
        title={tr(title)}
        posBtnTxt={tr(yes)}
        posBtnPressed={() => question.close(true)}
        negBtnTxt={no && tr(no)}
        negBtnPressed={() => question.close(false)}
        textBtnSize={14}
      >
        {tr(message)}
      </CustomAlertDialog>
    ),
    { dismissOnBackKeyPress: false, dismissOnTouchOutside: false },
  );
  return dialog.result;
}
