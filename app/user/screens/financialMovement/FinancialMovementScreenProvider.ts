import { makeAutoObservable, observableRef, reaction } from 'mobx';
import { AuthService } from '#core/data/AuthService.ts';
import type { FinancialMovement } from '#core/models/FinancialMovement.ts';
import { FinancialMovementRepo } from '#core/repositories/FinancialMovementRepo.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { save } from '#core/services/save.tsx';
import { PagedList } from '#core/widgets/lists/PagedList.ts';
import { DynamicButtonScreenProvider } from '#core/widgets/toggles/DynamicButtonScreenProvider.ts';
import { remoteConfig } from '#platform/remoteConfig.ts';
import type { Stored } from '#wire/values.ts';
import { payMovement } from './payMovement.tsx';

export class FinancialMovementScreenProvider {
  readonly pages = new DynamicButtonScreenProvider();
  unpaid = createList(false);
  paid = createList(true);
  #stopListening = () => {};

  constructor() {
    makeAutoObservable(this, { pages: false, unpaid: observableRef, paid: observableRef }, { autoBind: true });
  }

  /** Reloads the lists on every notification, because a bank transfer may have been accepted or rejected. */
  start(): void {
    this.#stopListening = reaction(() => SettingsProvider.instance.appUser?.userNotificationsCount, this.reload);
  }

  dispose(): void {
    this.#stopListening();
  }

  /** Reloads the lists that are already loaded, because their fees may have been paid in the meantime. */
  reload(): void {
    for (const list of [this.unpaid, this.paid]) if (list.loadedPageCount > 0) void list.reload();
  }

  /** Opens the payment of a fee. Reads the fee again first, because it may have been paid since the list was loaded. */
  async pay({ id }: FinancialMovement): Promise<void> {
    await save(() => refreshFee(`${id}`), {
      onSaved: async (fee) => {
        if (fee && !fee.isPaid && !(await payMovement(fee))) return;
        if (fee?.isPaid) FeedbackService.instance.showErrorRawSnackBar({ title: 'comm_paid', color: 'action' });
        this.reloadPage();
      },
    });
  }

  /** Resets both lists and shows the unpaid fees. Called when a fee was paid or no longer exists. */
  reloadPage(): void {
    this.unpaid = createList(false);
    this.paid = createList(true);
    this.pages.changeToPage1();
  }
}

/** Reads a fee, and updates its price if the price has changed. */
async function refreshFee(id: string): Promise<FinancialMovement | undefined> {
  const uid = AuthService.instance.signedInUid();
  const fee = await FinancialMovementRepo.instance.getMovement(uid, id);
  // If the payment is under review, the user has already paid the stored price, so do not change the price.
  if (fee && !fee.isPaid && !fee.isPending) {
    await applyCurrentPrice(fee);
    await FinancialMovementRepo.instance.updateFinancialMovement({ financialMovement: fee, userId: uid });
  }
  return fee;
}

/** Applies the current price if the fee is the same for all users. Other fees, such as commissions, stay unchanged. */
async function applyCurrentPrice(fee: FinancialMovement): Promise<void> {
  const price = fee.paymentCase && (await FinancialMovementRepo.instance.getPriceForAll(fee.paymentCase));
  if (price) fee.amount = price;
}

const createList = (isPaid: boolean) => new PagedList<FinancialMovement>((next) => readPage(isPaid, next));

const defaultPageSize = 10;

async function readPage(isPaid: boolean, next: Stored[] | undefined) {
  // The remote settings contain the page size. Do not wait long for them, because `defaultPageSize` is good enough.
  await remoteConfig.fetch({ olderThanSeconds: 18_000, timeoutMs: 3000 }).catch(() => {});
  const limit = remoteConfig.number('financial_movement_pagenation_limit') ?? 0;
  return FinancialMovementRepo.instance.getFinancialMovement(AuthService.instance.signedInUid(), {
    userType: 'user',
    isPaid,
    limit: Number.isInteger(limit) && limit > 0 ? limit : defaultPageSize,
    next,
  });
}
