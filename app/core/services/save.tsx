import { observable, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';
import { AuthService } from '../data/AuthService.ts';
import type { Progress } from '../data/progress.ts';
import { isCorrectedTooLate } from '../data/storeOnce.ts';
import { tr } from '../localization/tr.ts';
import type { Entry } from '../navigation/Entry.ts';
import { openVeil, stack } from '../navigation/navigation.ts';
import { FeedbackService } from './FeedbackService.tsx';
import { failureTexts } from './failureTexts.ts';
import { SendingBar } from './SendingBar.tsx';

interface SaveOptions<Result> {
  /** Called after success, for example to show a message or the next screen. */
  saved?: (result: Result) => unknown;
  /** Called after a failure. The form stays open and unchanged. Default: a dialog reports the failure. */
  failed?: (error?: unknown) => unknown;
  /** The form or record being stored. Tells the user if an earlier version was stored and cannot be updated anymore. */
  sends?: object;
}

let isSaving = false;

/**
 * Runs `action` under a veil (loading overlay), reports the outcome, and returns whether it succeeded. An action fails
 * by throwing or by returning false, as some repositories do. It can report the progress of uploads, which the veil
 * shows. Does nothing while another call is running.
 */
export async function save<Result>(
  action: (progress: Progress) => Promise<Result>,
  { saved, failed = sayThatItFailed, sends }: SaveOptions<Result> = {},
): Promise<boolean> {
  if (isSaving) return false;
  if (wasOpenedByOtherUser(stack.top)) {
    FeedbackService.instance.tell({ title: tr('begun_by_another'), desc: tr('begun_by_another_message') });
    return false;
  }
  isSaving = true;
  const form = stack.top;
  const uploadProgress = observable.box<number>();
  const overlay = openVeil(<SendingBar sent={uploadProgress} />);
  let isSaved = false;
  let reportOutcome: () => unknown;
  try {
    const result = await action((part) => runInAction(() => uploadProgress.set(part)));
    isSaved = result !== false;
    reportOutcome = () => (isSaved ? saved?.(result) : failed());
  } catch (error) {
    reportCrash(error);
    reportOutcome = () => failed(error);
  }
  isSaving = false;
  form?.settle(isSaved);
  overlay.close();
  // Tell the user before `saved` is called, because that may ask for a payment.
  if (isSaved && sends && isCorrectedTooLate(sends)) await showEarlierVersionSent();
  reportOutcome();
  return isSaved;
}

/**
 * Whether the form was opened by a different user. Another tab can sign in as someone else while a form is open here.
 * Public pages do not count.
 */
const wasOpenedByOtherUser = (form: Entry | undefined) =>
  form?.uid !== undefined &&
  form.uid !== AuthService.instance.currentUserUid() &&
  (form.kind !== 'screen' || form.options.isPersonal);

const showEarlierVersionSent = () =>
  FeedbackService.instance.tell({
    title: tr('earlier_version_sent'),
    titleColor: 'title',
    desc: tr('earlier_version_sent_message'),
  }).result;

export function sayThatItFailed(error?: unknown): void {
  const { title, description } = failureTexts(error);
  FeedbackService.instance.tell({ kind: 'failure', title: tr(title), desc: tr(description) });
}
