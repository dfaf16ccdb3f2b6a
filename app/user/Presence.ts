import type { LastSeen } from '#core/models/lastSeen.ts';
import { ProviderRepo } from '#core/repositories/ProviderRepo.ts';
import { visibility } from '#platform/visibility.ts';
import { Timestamp } from '#wire/values.ts';

/** Publishes the user's `last_seen`: "now" while the app is visible, otherwise the time when it was hidden. */
export class Presence {
  private isHere = false;
  private isOver = false;
  private lastWord: LastSeen = 'now';
  /** Number of writes in flight. */
  private underWay = 0;
  /** Whether writes have overlapped since the last time none was in flight. */
  private haveMet = false;
  private readonly stopWatching = visibility.watch((isVisible) => this.tell(isVisible));

  constructor(private readonly uid: string) {
    this.tell(visibility.isVisible);
  }

  /** Stops publishing and marks the user as gone, because they have signed out on this device. */
  leave(): void {
    this.end();
    this.tell(false);
  }

  /** Stops publishing without a last write, because another device has taken over or the account was deleted. */
  end(): void {
    this.isOver = true;
    this.stopWatching();
  }

  private tell(isHere: boolean): void {
    if (isHere === this.isHere) return;
    this.isHere = isHere;
    void this.say(isHere ? 'now' : Timestamp.now());
  }

  /**
   * Writes at once, without waiting for earlier writes, because the page may be closing. Overlapping writes can arrive
   * out of order, so the latest value is written again after them.
   */
  private async say(lastSeen: LastSeen): Promise<void> {
    this.lastWord = lastSeen;
    this.haveMet ||= this.underWay > 0;
    this.underWay += 1;
    await ProviderRepo.instance.setUserActiveInActive(this.uid, lastSeen);
    this.underWay -= 1;
    if (this.underWay > 0 || !this.haveMet) return;
    this.haveMet = false;
    if (!this.isOver) await this.say(this.lastWord);
  }
}
