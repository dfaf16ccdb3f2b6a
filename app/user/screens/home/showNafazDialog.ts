import { tr } from '#core/localization/tr.ts';
import type { Opened } from '#core/navigation/Entry.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { NationalSignOn } from '#core/services/NationalSignOn.ts';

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
