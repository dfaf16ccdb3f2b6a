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

interface Endings<Result> {
  /** What follows when it is saved: a message, the next screen. */
  saved?: (result: Result) => unknown;
  /** What follows when it is not. The form stays as it is; unless told otherwise, a dialog says that it did not work. */
  failed?: (error?: unknown) => unknown;
  /** The record that is sent. People hear when an earlier version of it was taken up, and theirs came too late. */
  sends?: object;
}

let isSaving = false;

/**
 * Saves under the veil, then says what happened, and answers whether it was saved. An action fails by throwing, or by
 * answering false as some repositories do. While one is under way, another call does nothing. An action that sends files
 * tells how far it is, and the veil shows it.
 */
export async function save<Result>(
  action: (progress: Progress) => Promise<Result>,
  { saved, failed = sayThatItFailed, sends }: Endings<Result> = {},
): Promise<boolean> {
  if (isSaving) return false;
  if (isBegunByAnother(stack.top)) {
    FeedbackService.instance.tell({ title: tr('begun_by_another'), desc: tr('begun_by_another_message') });
    return false;
  }
  isSaving = true;
  const form = stack.top;
  const sent = observable.box<number>();
  const veil = openVeil(<SendingBar sent={sent} />);
  let isSaved = false;
  let end: () => unknown;
  try {
    const result = await action((part) => runInAction(() => sent.set(part)));
    isSaved = result !== false;
    end = () => (isSaved ? saved?.(result) : failed());
  } catch (error) {
    reportCrash(error);
    end = () => failed(error);
  }
  isSaving = false;
  form?.settle(isSaved);
  veil.close();
  // What follows can ask for money, so people hear of it before.
  if (isSaved && sends && isCorrectedTooLate(sends)) await sayThatEarlierOneIsSent();
  end();
  return isSaved;
}

/** Another tab can sign somebody else in while a form is open here. Pages that everybody may see are nobody's. */
const isBegunByAnother = (form: Entry | undefined) =>
  form?.uid !== undefined &&
  form.uid !== AuthService.instance.currentUserUid() &&
  (form.kind !== 'screen' || form.options.isPersonal);

const sayThatEarlierOneIsSent = () =>
  FeedbackService.instance.tell({
    title: tr('earlier_version_sent'),
    titleColor: 'title',
    desc: tr('earlier_version_sent_message'),
  }).result;

export function sayThatItFailed(error?: unknown): void {
  const { title, description } = failureTexts(error);
  FeedbackService.instance.tell({ kind: 'failure', title: tr(title), desc: tr(description) });
}
