import type { Path } from '#wire/documents.ts';
import { type Notice, notify } from '../notify.ts';
import type { Services } from '../Services.ts';
import type { Payment } from './fees.ts';

/** The screens on which a person sees what was paid for; the other things have none of their own. */
const screens: Record<string, string> = {
  campaigns: '/campaign_details_screen',
  orders: '/order_details_screen',
};

function screenOf(item: Path): string | undefined {
  const [collection = '', id] = item.split('/');
  const screen = screens[collection];
  return screen && `${screen}?id=${id}`;
}

/** What has become of a payment that somebody had to look at. */
export async function tellPayer(
  services: Services,
  { uid, item }: Payment,
  news: Pick<Notice, 'title' | 'body'>,
): Promise<void> {
  const action = screenOf(item);
  await notify(services, uid, { ...news, ...(action && { action }) });
}
