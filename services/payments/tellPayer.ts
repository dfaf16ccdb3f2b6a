import type { Path } from '#wire/documents.ts';
import { type Notice, notify } from '../notify.ts';
import type { Services } from '../Services.ts';
import { fees, type Payment } from './fees.ts';

/** The screens on which a person sees what was paid for. */
const screens: Record<string, (id: string) => string> = {
  campaigns: (id) => `/campaign_details_screen?id=${id}`,
  orders: (id) => `/order_details_screen?id=${id}`,
  users: () => '/SpecialScreen',
};

/** Everything else stands there alone. */
const list = '/FinancialMovementScreen';

function screenOf(item: Path): string {
  const [collection = '', id = ''] = item.split('/');
  return screens[collection]?.(id) ?? list;
}

export type PaymentNews = Pick<Notice, 'title' | 'body'> & {
  /** They have to pay once more. */
  isOwed?: boolean;
};

/** What has become of a payment that somebody had to look at. */
export async function tellPayer(
  services: Services,
  { uid, item, paymentCase }: Payment,
  news: PaymentNews,
): Promise<void> {
  const { isOwed, ...notice } = news;
  // The page of a package only sells it: whoever owes nothing is not led there.
  const isListed = isOwed ? !fees[paymentCase]?.isPaidAtOnce : item.startsWith('users/');
  await notify(services, uid, { ...notice, action: isListed ? list : screenOf(item) });
}
