import { reportCrash } from '#platform/crashReports.ts';
import { ServiceError } from '#wire/documents.ts';
import { tr } from '../localization/tr.ts';
import { CustomAlertDialog } from '../widgets/dialogs/CustomAlertDialog.tsx';
import { Icon } from '../widgets/icons/Icon.tsx';
import { openDialog, openVeil } from './navigation.ts';

interface Endings<Result> {
  /** What follows when it is saved: a message, the next screen. */
  saved?: (result: Result) => unknown;
  /** What follows when it is not. The form stays as it is; unless told otherwise, a dialog says that it did not work. */
  failed?: (error?: unknown) => unknown;
}

let isSaving = false;

/**
 * Saves under the veil, then says what happened, and answers whether it was saved. An action fails by throwing, or by
 * answering false as some repositories do. While one is under way, another call does nothing.
 */
export async function save<Result>(
  action: () => Promise<Result>,
  { saved, failed = sayThatItFailed }: Endings<Result> = {},
): Promise<boolean> {
  if (isSaving) return false;
  isSaving = true;
  const veil = openVeil();
  let isSaved = false;
  let end: () => unknown;
  try {
    const result = await action();
    isSaved = result !== false;
    end = () => (isSaved ? saved?.(result) : failed());
  } catch (error) {
    reportCrash(error);
    end = () => failed(error);
  }
  isSaving = false;
  veil.close();
  end();
  return isSaved;
}

function sayThatItFailed(error?: unknown): void {
  const isOffline = error instanceof ServiceError && error.code === 'offline';
  openDialog((dialog) => (
    <CustomAlertDialog
      picture={<Icon name="states/sad" color="danger" />}
      title={isOffline ? tr('no internet connction') : tr('something_wrong')}
      titleColor="danger"
      posBtnTxt={tr('ok')}
      posBtnColor="danger"
      posBtnPressed={() => dialog.close()}
    >
      {isOffline ? tr('please_check_your_internet_connection') : tr('something_wrong_msg')}
    </CustomAlertDialog>
  ));
}
