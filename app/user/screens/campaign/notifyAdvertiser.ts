import { ApiFunctions } from '#core/data/ApiFunctions.ts';
import { logIfFails } from '#core/data/logFailure.ts';
import type { TextKey } from '#core/localization/texts/keys.ts';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { withoutNumberPrefix } from '#wire/withoutNumberPrefix.ts';

/** Sends the advertiser a notification about their advertisement. The text contains the advertisement's number. */
export function notifyAdvertiser(
  { id, advertiserUID: userId = '', campaignNumber = '' }: Campaign,
  title: TextKey,
): void {
  const body = `${tr('campaign')} #${withoutNumberPrefix(campaignNumber)}`;
  const notice = { userId, clientId: userId, title: tr(title), body };
  void logIfFails(`campaigns/${id}`, ApiFunctions.instance.sendingNotification(notice));
}
