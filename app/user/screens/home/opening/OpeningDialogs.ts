import { makeAutoObservable, when } from 'mobx';
import { hasVerifiedBadge } from '#core/models/AppUser.ts';
import { stack } from '#core/navigation/navigation.ts';
import { NationalSignOn } from '#core/services/NationalSignOn.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import type { AppNavigationBarState } from '../../../bar/AppNavigationBarState.tsx';
import type { Tutorial } from '../../../tutorial/Tutorial.ts';
import type { HomeScreenProvider } from '../HomeScreenProvider.ts';
import { askForRating, scheduleFirstRatingRequest } from './askForRating.tsx';
import { showNafazDialog } from './showNafazDialog.ts';
import { isShownToday } from './shownToday.ts';

const verifyReminderDelayMs = 2000;

/** Opens the dialogs that appear after a start of the app, one after the other and only while the map is visible. */
export class OpeningDialogs {
  private isActive = true;
  readonly #home: HomeScreenProvider;
  readonly #bar: AppNavigationBarState;
  readonly #tutorial: Tutorial;

  constructor(home: HomeScreenProvider, bar: AppNavigationBarState, tutorial: Tutorial) {
    this.#home = home;
    this.#bar = bar;
    this.#tutorial = tutorial;
    makeAutoObservable(this, {}, { autoBind: true });
  }

  async start(): Promise<void> {
    scheduleFirstRatingRequest();
    void NationalSignOn.instance.resumeVerification();
    const isNewVisitor = !this.#tutorial.isOver;
    await when(() => this.#tutorial.isOver || !this.#home.isInFront);
    if (!this.#tutorial.isOver) this.interruptTutorial();
    await this.#home.mapDrawn;
    await this.#home.ads.loadVipAds();
    await this.showOnceMapIsUncovered(this.#home.ads.showSponsoredVipAds);
    if (isNewVisitor || isShownToday('is_first_time_to_rate')) return;
    await this.showOnceMapIsUncovered(askForRating);
    await new Promise((resume) => setTimeout(resume, verifyReminderDelayMs));
    await this.showOnceMapIsUncovered(remindToVerify);
  }

  dispose(): void {
    this.isActive = false;
  }

  /** Whether nothing covers the map, not even a dialog that is still fading out. */
  private get isMapUncovered(): boolean {
    return this.#home.isInFront && stack.entries.at(-1)?.kind === 'screen' && !this.#bar.menuShown;
  }

  /** Ends the tutorial because its targets are no longer visible. It is shown again at the next start. */
  private interruptTutorial(): void {
    this.#tutorial.dispose();
    this.#bar.closeMenu();
  }

  private async showOnceMapIsUncovered(show: () => unknown): Promise<void> {
    await when(() => this.isMapUncovered || !this.isActive);
    if (this.isActive) await show();
  }
}

function remindToVerify(): void {
  const { appUser } = SettingsProvider.instance;
  if (appUser && appUser.qeshOffers === undefined && !hasVerifiedBadge(appUser)) showNafazDialog();
}
