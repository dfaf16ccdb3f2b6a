import { tr } from '#core/localization/tr.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';

/** Few look at an advertisement without pictures. Whoever wants to go on without them can. */
export function adviseAPhoto({ choose, goOn }: { choose: () => unknown; goOn: () => unknown }): void {
  FeedbackService.instance.showOptionsNormalDialog({
    header: <Icon name="house" color="chosen" />,
    title: tr('add_photo_to_campaign'),
    desc: tr('add_photo_to_campaign_message'),
    btnOkText: tr('choose_photo'),
    btnOkOnPress: choose,
    btnCancelText: tr('continue'),
    btnCancelOnPress: goOn,
    dismissOnBackKeyPress: false,
    dismissOnTouchOutside: false,
  });
}
