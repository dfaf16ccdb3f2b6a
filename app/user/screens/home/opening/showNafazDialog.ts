import { tr } from '#core/localization/tr.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { NationalSignOn } from '#core/services/NationalSignOn.ts';

/** Asks the signed-in user to verify their account with the national sign-on. */
export async function showNafazDialog(): Promise<void> {
  const wantsToVerify = await FeedbackService.instance.confirm({
    title: tr('activate account'),
    desc: tr('nafazText'),
    yes: tr('activate'),
    no: tr('MAYBE LATER'),
  });
  if (wantsToVerify) await NationalSignOn.instance.verifyAccount();
}
