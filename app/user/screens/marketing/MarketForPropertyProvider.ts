import { makeAutoObservable } from 'mobx';
import { AdsPricesRepo } from '#core/repositories/AdsPricesRepo.ts';
import { DynamicLinkService } from '#core/services/DynamicLinkService.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { AsyncData } from '#core/widgets/AsyncData.ts';

export class MarketForPropertyProvider {
  /** Index of the expanded item. */
  selectedIndex: number | undefined;
  /** Loaded in advance, because browsers can only start a phone call immediately after a tap. */
  readonly phoneNumber = new AsyncData(readPhoneNumber);

  constructor() {
    makeAutoObservable(this, { phoneNumber: false }, { autoBind: true });
  }

  start(): void {
    void this.phoneNumber.start();
  }

  changeSelectItem(index: number): void {
    this.selectedIndex = this.selectedIndex === index ? undefined : index;
  }

  /** Starts a phone call to the platform. If the number is missing, loads it again for the next tap. */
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

/** Returns the platform's phone number, which is stored in the documents about fees for owners. */
async function readPhoneNumber(): Promise<string | undefined> {
  const [first] = await AdsPricesRepo.instance.getOwners();
  return (await AdsPricesRepo.instance.getOwnersDoc(first?.id ?? ''))?.phoneNumber;
}
