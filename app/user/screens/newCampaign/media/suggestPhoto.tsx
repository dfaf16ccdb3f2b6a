import { tr } from '#core/localization/tr.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';

/** Suggests adding a photo, because advertisements without pictures get few views. */
export async function suggestPhoto({
  onChoose,
  onSkip,
}: {
  onChoose: () => unknown;
  onSkip: () => unknown;
}): Promise<void> {
  const wantsToChoose = await FeedbackService.instance.confirm({
    header: <Icon name="house" color="selected" />,
    title: tr('add_photo_to_campaign'),
    desc: tr('add_photo_to_campaign_message'),
    yes: tr('choose_photo'),
    no: tr('continue'),
    dismissOnBackKeyPress: false,
    dismissOnTouchOutside: false,
  });
  if (wantsToChoose) onChoose();
  else if (wantsToChoose === false) onSkip();
}
