import { ProviderRepo } from '#core/repositories/ProviderRepo.ts';
import { visibility } from '#platform/visibility.ts';
import { Timestamp } from '#wire/values.ts';

/** Lets others see whether somebody has the app before them, or when they left it. */
export class Presence {
  private isHere = false;
  private readonly stopWatching = visibility.watch((isVisible) => this.tell(isVisible));

  constructor(private readonly uid: string) {
    this.tell(visibility.isVisible);
  }

  /** They sign out here. */
  leave(): void {
    this.end();
    this.tell(false);
  }

  /** Somebody else speaks for them from now on, such as another device. */
  end(): void {
    this.stopWatching();
  }

  private tell(isHere: boolean): void {
    if (isHere === this.isHere) return;
    this.isHere = isHere;
    void ProviderRepo.instance.setUserActiveInActive(this.uid, isHere ? 'now' : Timestamp.now());
  }
}
