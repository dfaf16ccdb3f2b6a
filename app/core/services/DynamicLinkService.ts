// Creates, shares and opens short links to the app. Opens all other links outside the app.

import { codeOfShortLink, makeShortLink, readShortLink } from '#platform/links.ts';
import { copyText, openShareSheet } from '#platform/sharing.ts';
import { openExternal, openPendingWindow } from '#platform/windows.ts';
import type { LinkPreview } from '#wire/links.ts';
import { tr } from '../localization/tr.ts';
import type { ApplicationType } from '../models/enumerations.ts';
import { openDeepLink } from '../navigation/deepLinks.ts';
import { FeedbackService } from './FeedbackService.tsx';

interface DynamicLink {
  /** The app that the link opens. */
  applicationType: ApplicationType;
  /** What the link opens, for example "?campaignId=…" for an advertisement. Default: the app itself. */
  urlParams?: string;
  /** The preview that messengers show for the link. */
  socialMetaTagParameters?: LinkPreview;
  /** Shows no message if creating the link fails. For links that are created before the user taps "Share". */
  isSilent?: boolean;
}

export class DynamicLinkService {
  static readonly instance = new DynamicLinkService();

  /** Creates a short link. If that fails, tells the user (unless `isSilent` is set) and returns undefined. */
  async createDynamicLink({
    applicationType: application,
    urlParams: text = 'vorlenmainscreen',
    socialMetaTagParameters: preview,
    isSilent = false,
  }: DynamicLink): Promise<string | undefined> {
    try {
      return await makeShortLink({ application, text, ...(preview && { preview }) });
    } catch {
      if (!isSilent) showMessage('something_went_wrong_please_try_again', tr('please_check_your_internet_connection'));
      return undefined;
    }
  }

  /**
   * Opens the phone's share sheet, or copies the link if the browser has no share sheet. Must be called directly in a
   * tap handler, so the link must be created before the tap.
   */
  async shareDynamicLink({ link, subject = '' }: { link: string; subject?: string }): Promise<void> {
    if ((await openShareSheet(subject, link)) === 'opened' || !(await copyText(link))) return;
    FeedbackService.instance.showErrorRawSnackBar({
      title: 'copied_done',
      description: 'copied_done_message',
      color: 'action',
    });
  }

  /** Opens a short link in the app, and any other address outside the app. Returns false if the address is invalid. */
  launchURL(address: string): boolean {
    const code = codeOfShortLink(address);
    if (code) void this.openShortLink(code);
    else if (!openExternal(address)) return showInvalidLink();
    return true;
  }

  /**
   * Opens a new window for a web page whose address is still being loaded. Must be called directly in a tap handler,
   * otherwise browsers block the window. The window closes again if there is no address.
   */
  async launchPendingUrl(address: Promise<string | undefined>): Promise<void> {
    const pendingWindow = openPendingWindow(tr('loading_message'));
    const url = await address.catch(() => undefined);
    if (!url) pendingWindow.close();
    else if (!pendingWindow.show(url)) await this.askBeforeOpening(url);
  }

  /**
   * Called if the browser has blocked the new window. Asks for another tap, because browsers allow a new window only
   * directly after a tap.
   */
  private async askBeforeOpening(address: string): Promise<void> {
    const isConfirmed = await FeedbackService.instance.confirm({
      title: tr('page_opens_outside'),
      yes: tr('continue'),
    });
    if (isConfirmed) this.launchURL(address);
  }

  private async openShortLink(code: string): Promise<void> {
    try {
      const [, query] = (await readShortLink(code)).split(/\?(.*)/s);
      // A link to the app itself has no query. The user then stays on the current screen.
      if (query) openDeepLink(`/?${query}`);
    } catch {
      showInvalidLink();
    }
  }
}

function showInvalidLink(): false {
  showMessage('something_went_wrong_or_invalid_link');
  return false;
}

function showMessage(title: string, desc?: string): void {
  FeedbackService.instance.showMessage({ title: tr(title), desc });
}
