import { remoteConfig } from '#platform/remoteConfig.ts';
import { copyText } from '#platform/sharing.ts';
import { applicationType } from '../../data/applicationType.ts';
import { tr } from '../../localization/tr.ts';
import { DynamicLinkService } from '../../services/DynamicLinkService.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { AsyncData } from '../../widgets/AsyncData.ts';

const networks = ['facebook', 'twitter', 'instagram', 'youtube', 'snapchat'] as const;

export class WhoAreScreenProvider {
  readonly about = new AsyncData(readAbout);
  /**
   * The link is created before the user taps "share", because browsers only open the share sheet directly after a tap.
   */
  private shareLink: Promise<string | undefined> | undefined;

  start(): void {
    void this.about.start();
    this.shareLink = DynamicLinkService.instance.createDynamicLink({
      applicationType: applicationType(),
      isSilent: true,
    });
  }

  async share(): Promise<void> {
    const links = DynamicLinkService.instance;
    const link = (await this.shareLink) ?? (await links.createDynamicLink({ applicationType: applicationType() }));
    if (link) await links.shareDynamicLink({ link, subject: tr('share_app') });
  }

  async copyEmail(): Promise<void> {
    if (!(await copyText(configText('sales_email')))) return;
    FeedbackService.instance.showErrorRawSnackBar({ title: 'email_copied', color: 'action', durationInSecond: 1.5 });
  }
}

/** Reads the company's description, contact details and social media pages from the remote config. */
async function readAbout() {
  await remoteConfig.fetch({ olderThanSeconds: 18_000 }).catch((error) => {
    // If cached values exist, ignore the error and use them.
    if (!configText('vorlen_personal_profile_ar')) throw error;
  });
  return {
    description: { ar: configText('vorlen_personal_profile_ar'), en: configText('vorlen_personal_profile_en') },
    pages: networks.map((network) => ({ network, address: configText(`${network}_url`) })),
    handle: `@${configText('social_media_handle')}`,
    email: configText('contact_email'),
    vatNumber: configText('vat_number'),
  };
}

const configText = (key: string) => remoteConfig.text(key) ?? '';
