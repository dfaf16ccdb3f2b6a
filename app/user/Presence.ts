import type { LastSeen } from '#core/models/lastSeen.ts';
import { ProviderRepo } from '#core/repositories/ProviderRepo.ts';
import { visibility } from '#platform/visibility.ts';
import { Timestamp } from '#wire/values.ts';

/** Lets others see whether somebody has the app before them, or when they left it. */
export class Presence {
  private isHere = false;
  private isOver = false;
  private lastWord: LastSeen = 'now';
  /** How many words are on their way, and whether some of them were so together. */
  private underWay = 0;
  private haveMet = false;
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
    this.isOver = true;
    this.stopWatching();
  }

  private tell(isHere: boolean): void {
    if (isHere === this.isHere) return;
    this.isHere = isHere;
    void this.say(isHere ? 'now' : Timestamp.now());
  }

  /** A page that closes cannot wait for its turn. Words that were on their way together may have changed places. */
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
