import { openOutside } from '#platform/windows.ts';
import { tr } from '../localization/tr.ts';
import { FeedbackService } from './FeedbackService.tsx';

export class DynamicLinkService {
  static readonly instance = new DynamicLinkService();

  /** Opens an address outside the app, and says so when that is not possible. Answers whether it was. */
  launchURL(address: string): boolean {
    if (openOutside(address)) return true;
    FeedbackService.instance.showOptionsNormalDialog({
      title: tr('something_went_wrong_or_invalid_link'),
      btnOkOnPress: () => {},
    });
    return false;
  }
}
