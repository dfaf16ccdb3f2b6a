// What the screens of the sign-in say when it does not go on.

import { tr } from '#core/localization/tr.ts';
import { navigateNamedRemoveUntil } from '#core/navigation/navigation.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';

const { instance: feedback } = FeedbackService;

export function sayThatItFailed(): void {
  feedback.showOptionsNormalDialog({ title: tr('something went wrong please try again'), btnOkOnPress: () => {} });
}

export function sayThatNoSmsWasSent(): void {
  feedback.showOptionsNormalDialog({ title: tr('could not send SMS to this phone'), btnOkOnPress: () => {} });
}

export function sayThatCodeIsWrong(): void {
  feedback.showOptionsNormalDialog({ title: tr('code is invalid'), btnOkOnPress: () => {} });
}

/** The code is of no use any more. Only the button closes it, and leads on. */
export function sayThatCodeIsOver(leave: () => void): void {
  feedback.showOptionsNormalDialog({
    title: tr('something went wrong please try again'),
    btnOkOnPress: leave,
    dismissOnBackKeyPress: false,
    dismissOnTouchOutside: false,
  });
}

export function offerSignUp(): void {
  feedback.showOptionsNormalDialog({
    title: tr('this phone number is not associated with any account'),
    btnOkText: tr('auth_sign_up_button'),
    btnOkOnPress: () => openAlone('1', { fadeIn: 1000 }),
    btnCancelOnPress: () => {},
  });
}

export function offerLogin(): void {
  feedback.showOptionsNormalDialog({
    header: <Icon name="user" color="hint" />,
    title: tr('user already exists sign in instead'),
    btnOkText: tr('yes'),
    btnOkOnPress: () => openAlone('0'),
    btnCancelText: tr('no'),
    btnCancelOnPress: () => {},
  });
}

/** The sign-in screen on its login page, 0, or its sign-up page, 1. */
const openAlone = (openedPage: '0' | '1', look?: { fadeIn: number }) =>
  navigateNamedRemoveUntil('/AuthScreen', undefined, { openedPage }, look);
