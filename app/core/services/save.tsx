import { observable, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';
import { isExplained } from '#wire/documents.ts';
import { AuthService } from '../data/AuthService.ts';
import type { OnProgress } from '../data/progress.ts';
import { hasLostChanges } from '../data/storeOnce.ts';
import { tr } from '../localization/tr.ts';
import type { Entry } from '../navigation/Entry.ts';
import { openLoadingOverlay, stack } from '../navigation/navigation.ts';
import { FeedbackService } from './FeedbackService.tsx';
import { failureTexts } from './failureTexts.ts';
import { UploadProgressBar } from './UploadProgressBar.tsx';

interface SaveOptions<Result> {
  /** Called after success, for example to show a message or the next screen. */
  onSaved?: (result: Result) => unknown;
  /** Replaces the general failure dialog. Not called for errors with a specific text, which is shown instead. */
  onFailed?: (error?: unknown) => unknown;
  /**
   * The form or record that `action` stores. If it is given, a dialog tells the user when their latest changes were not
   * saved, because an earlier attempt had already stored an older version that can no longer be updated.
   */
  record?: object;
}

let isSaving = false;

/**
 * Runs `action` under a loading overlay that shows the upload progress, and reports the outcome. Returns false if the
 * action throws or returns false. Does nothing while another call is running.
 */
export async function save<Result>(
  action: (progress: OnProgress) => Promise<Result>,
  { onSaved, onFailed = showSaveError, record }: SaveOptions<Result> = {},
): Promise<boolean> {
  if (isSaving) return false;
  if (wasOpenedByOtherUser(stack.top)) {
    FeedbackService.instance.showMessage({ title: tr('begun_by_another'), desc: tr('begun_by_another_message') });
    return false;
  }
  isSaving = true;
  const form = stack.top;
  const uploadProgress = observable.box<number>();
  const overlay = openLoadingOverlay(<UploadProgressBar uploadProgress={uploadProgress} />);
  let result: Result | false = false;
  let error: unknown;
  try {
    result = await action((fraction) => runInAction(() => uploadProgress.set(fraction)));
  } catch (thrown) {
    reportCrash(thrown);
    error = thrown;
  }
  const isSaved = result !== false;
  isSaving = false;
  form?.markStored(isSaved);
  overlay.close();
  // If only an earlier version of the record was stored, say so before calling `onSaved`, which may ask for a payment.
  if (isSaved && record && hasLostChanges(record)) await showEarlierVersionSent();
  if (isExplained(error)) showSaveError(error);
  else if (result === false) onFailed(error);
  else onSaved?.(result);
  return isSaved;
}

/**
 * Whether the form was opened by a user who is no longer signed in. False for screens that guests can use, because any
 * user can continue there.
 */
const wasOpenedByOtherUser = (form: Entry | undefined) =>
  form?.uid !== undefined &&
  form.uid !== AuthService.instance.currentUserUid() &&
  (form.kind !== 'screen' || form.options.requiresAccount);

const showEarlierVersionSent = () =>
  FeedbackService.instance.showMessage({
    title: tr('earlier_version_sent'),
    titleColor: 'title',
    desc: tr('earlier_version_sent_message'),
  }).result;

export function showSaveError(error?: unknown): void {
  const { title, description } = failureTexts(error);
  FeedbackService.instance.showMessage({ kind: 'failure', title: tr(title), desc: description && tr(description) });
}
