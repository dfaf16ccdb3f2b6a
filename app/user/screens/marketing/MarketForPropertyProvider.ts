import { makeAutoObservable } from 'mobx';
import { AdsPricesRepo } from '#core/repositories/AdsPricesRepo.ts';
import { DynamicLinkService } from '#core/services/DynamicLinkService.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { Reading } from '#core/widgets/Reading.ts';

export class MarketForPropertyProvider {
  /** The place of the open item. */
  selectedIndex: number | undefined;
  /** Read ahead, because a browser calls only within a tap. */
  readonly phoneNumber = new Reading(readPhoneNumber);

  constructor() {
    makeAutoObservable(this, { phoneNumber: false }, { autoBind: true });
  }

  start(): void {
    void this.phoneNumber.start();
  }

  changeSelectItem(index: number): void {
    this.selectedIndex = this.selectedIndex === index ? undefined : index;
  }

  /** Calls the platform. Without its number the next tap may have it. */
  goNext(): void {
    const number = this.phoneNumber.value;
    if (number) {
      DynamicLinkService.instance.launchURL(`tel:${number}`);
      return;
    }
    FeedbackService.instance.showErrorRawSnackBar({ title: 'something_wrong', description: 'something_wrong_msg' });
    void this.phoneNumber.start();
  }
}

/** The first price table names the one whose number counts. */
async function readPhoneNumber(): Promise<string | undefined> {
  const [first] = await AdsPricesRepo.instance.getOwners();
  return (await AdsPricesRepo.instance.getOwnersDoc(first?.id ?? ''))?.phoneNumber;
}
