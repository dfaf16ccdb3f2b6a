// Short links that lead into the app, and the way to addresses outside of it.

import { codeOfShortLink, makeShortLink, readShortLink } from '#platform/links.ts';
import { copyText, openShareSheet } from '#platform/sharing.ts';
import { openOutside, openPendingWindow } from '#platform/windows.ts';
import type { LinkPreview } from '#wire/links.ts';
import { tr } from '../localization/tr.ts';
import type { ApplicationType } from '../models/enumerations.ts';
import { openFromOutside } from '../navigation/openFromOutside.ts';
import { FeedbackService } from './FeedbackService.tsx';

interface DynamicLink {
  /** Which of the two apps it opens. */
  applicationType: ApplicationType;
  /** "?campaignId=…" leads to an advertisement. */
  urlParams?: string;
  /** What messengers show beside it. */
  socialMetaTagParameters?: LinkPreview;
  /** It is made before anybody has asked for it, so nobody is told of a failure. */
  isAhead?: boolean;
}

export class DynamicLinkService {
  static readonly instance = new DynamicLinkService();

  /** Absent after a failure, which the person is told of. */
  async createDynamicLink({
    applicationType: application,
    urlParams: text = 'vorlenmainscreen',
    socialMetaTagParameters: preview,
    isAhead = false,
  }: DynamicLink): Promise<string | undefined> {
    try {
      return await makeShortLink({ application, text, ...(preview && { preview }) });
    } catch {
      if (!isAhead) say('something_went_wrong_please_try_again', tr('please_check_your_internet_connection'));
      return undefined;
    }
  }

  /**
   * Opens the phone's share sheet, or copies the text where there is none. To be called within the tap: a link must be
   * there before.
   */
  async shareDynamicLink({ link, subject = '' }: { link: string; subject?: string }): Promise<void> {
    if ((await openShareSheet(subject, link)) === 'opened' || !(await copyText(link))) return;
    FeedbackService.instance.showErrorRawSnackBar({
      title: 'copied_done',
      description: 'copied_done_message',
      color: 'action',
    });
  }

  /** Opens an address outside the app, or a link to the app in it. Answers whether it could. */
  launchURL(address: string): boolean {
    const code = codeOfShortLink(address);
    if (code) void this.openShortLink(code);
    else if (!openOutside(address)) return sayThatItIsNone();
    return true;
  }

  /**
   * Opens a page whose address takes a moment. To be called within the tap, because after it a browser opens nothing by
   * itself. Without an address the window closes again.
   */
  async launchWhenKnown(address: Promise<string | undefined>): Promise<void> {
    const page = openPendingWindow(tr('loading_message'));
    const known = await address.catch(() => undefined);
    if (!known) page.close();
    else if (!page.show(known)) await this.offer(known);
  }

  /** A browser that has blocked the window lets it open from another tap. */
  private async offer(address: string): Promise<void> {
    const goesOn = await FeedbackService.instance.ask({ title: tr('page_opens_outside'), yes: tr('continue') });
    if (goesOn) this.launchURL(address);
  }

  private async openShortLink(code: string): Promise<void> {
    try {
      const [, query] = (await readShortLink(code)).split(/\?(.*)/s);
      // One to the app as a whole leaves the person where they are.
      if (query) openFromOutside(`/?${query}`);
    } catch {
      sayThatItIsNone();
    }
  }
}

function sayThatItIsNone(): false {
  say('something_went_wrong_or_invalid_link');
  return false;
}

function say(title: string, desc?: string): void {
  FeedbackService.instance.tell({ title: tr(title), desc });
}
