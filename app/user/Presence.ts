import type { LastSeen } from '#core/models/lastSeen.ts';
import { ProviderRepo } from '#core/repositories/ProviderRepo.ts';
import { visibility } from '#platform/visibility.ts';
import { Timestamp } from '#wire/values.ts';

/** Keeps `last_seen` up to date: "now" while the app is visible, and then the time when it was hidden. */
export class Presence {
  private isOnline = false;
  private hasEnded = false;
  private latestValue: LastSeen = 'now';
  private writesInFlight = 0;
  /** Whether writes have overlapped. They may arrive out of order, so the latest value must then be written again. */
  private hasOverlapped = false;
  private readonly stopWatching = visibility.watch((isVisible) => this.publish(isVisible));

  constructor(private readonly uid: string) {
    this.publish(visibility.isVisible);
  }

  /** Marks the user as offline and stops updating `last_seen`. Called after the user has signed out. */
  leave(): void {
    this.end();
    this.publish(false);
  }

  /**
   * Stops updating `last_seen`, but does not mark the user as offline: they may be online on another device, or their
   * account may have been deleted.
   */
  end(): void {
    this.hasEnded = true;
    this.stopWatching();
  }

  private publish(isOnline: boolean): void {
    if (isOnline === this.isOnline) return;
    this.isOnline = isOnline;
    void this.write(isOnline ? 'now' : Timestamp.now());
  }

  /**
   * Writes at once, without waiting for earlier writes, because the page may be closing. Overlapping writes can arrive
   * out of order, so the latest value is written once more after all of them have finished.
   */
  private async write(lastSeen: LastSeen): Promise<void> {
    this.latestValue = lastSeen;
    this.hasOverlapped ||= this.writesInFlight > 0;
    this.writesInFlight += 1;
    await ProviderRepo.instance.setUserActiveInActive(this.uid, lastSeen);
    this.writesInFlight -= 1;
    if (this.writesInFlight > 0 || !this.hasOverlapped) return;
    this.hasOverlapped = false;
    if (!this.hasEnded) await this.write(this.latestValue);
  }
}
