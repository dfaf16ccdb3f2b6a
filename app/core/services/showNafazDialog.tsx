import { tr } from '../localization/tr.ts';
import type { Opened } from '../navigation/Entry.ts';
import { FeedbackService } from './FeedbackService.tsx';
import { NationalSignOn } from './NationalSignOn.ts';

/** Offers the signed-in person to verify their account at the national sign-on. */
export function showNafazDialog(): Opened {
  return FeedbackService.instance.showOptionsNormalDialog({
    title: tr('activate account'),
    desc: tr('nafazText'),
    btnOkText: tr('activate'),
    btnOkOnPress: () => NationalSignOn.instance.verifyAccount(),
    btnCancelText: tr('MAYBE LATER'),
    btnCancelOnPress: () => {},
  });
}
