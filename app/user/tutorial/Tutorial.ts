// Tutorial shown on the first run. It highlights the most important controls of the home map, one after the other.

import { makeAutoObservable, observableRef, when } from 'mobx';
import type { TextKey } from '#core/localization/texts/keys.ts';
import { preferences } from '#platform/preferences.ts';
import type { AppNavigationBarState } from '../bar/AppNavigationBarState.tsx';

export interface TutorialStep {
  target: HTMLElement | null;
  shape: 'box' | 'circle';
  /** Where the text is placed relative to the target. */
  side: 'above' | 'below';
  title: TextKey;
  description: TextKey;
}

const servicesTimeoutMs = 3000;

/** Has two stages: the first highlights rows of the open services menu, the second highlights buttons of the map. */
export class Tutorial {
  /** Remaining steps of the current stage. The first one is shown. */
  remainingSteps: TutorialStep[] = [];
  /** Whether the user has completed or skipped the tutorial, or has interrupted it by leaving the home screen. */
  isOver = preferences.get('is_first_time_tutotial') === true;
  /** Buttons on the map that the tutorial highlights. The home screen sets them. */
  filterButton: HTMLElement | null = null;
  logoButton: HTMLElement | null = null;
  #finishStage = () => {};
  #isActive = true;
  readonly #bar: AppNavigationBarState;

  constructor(bar: AppNavigationBarState) {
    this.#bar = bar;
    makeAutoObservable(
      this,
      { remainingSteps: observableRef, filterButton: false, logoButton: false },
      { autoBind: true },
    );
    if (!this.isOver) bar.openMenu();
  }

  async start(): Promise<void> {
    if (this.isOver) return;
    // Wait until the services are loaded, but continue without them after the timeout.
    await when(() => this.#bar.firstServiceRow !== null, { timeout: servicesTimeoutMs }).catch(() => {});
    if (this.#isActive) this.showMenu();
  }

  /** Shows the next step. After the last step, continues with the next stage. Any tap on the screen calls this. */
  next(): void {
    this.remainingSteps = this.remainingSteps.slice(1);
    if (this.remainingSteps.length === 0) this.#finishStage();
  }

  /** Ends the tutorial and does not show it again on this device. */
  skip(): void {
    this.remainingSteps = [];
    this.isOver = true;
    preferences.set('is_first_time_tutotial', true);
  }

  /** Interrupts the tutorial. If the user has not completed or skipped it, the next start of the app shows it again. */
  dispose(): void {
    this.#isActive = false;
    this.isOver = true;
    this.remainingSteps = [];
  }

  private showMenu(): void {
    const { addCampaignRow, firstServiceRow, closeMenu } = this.#bar;
    this.show(
      [
        {
          target: addCampaignRow,
          shape: 'box',
          side: 'below',
          title: 'tutorial_add_campaign',
          description: 'tutorial_add_campaign_desc',
        },
        {
          target: firstServiceRow,
          shape: 'box',
          side: 'above',
          title: 'tutorial_service',
          description: 'tutorial_service_desc',
        },
      ],
      () => {
        closeMenu();
        this.showMap();
      },
    );
  }

  private showMap(): void {
    const { filterButton, logoButton, skip } = this;
    this.show(
      [
        {
          target: filterButton,
          shape: 'circle',
          side: 'below',
          title: 'tutorial_filter',
          description: 'tutorial_filter_desc',
        },
        {
          target: logoButton,
          shape: 'circle',
          side: 'above',
          title: 'tutorial_support',
          description: 'tutorial_support_desc',
        },
      ],
      skip,
    );
  }

  /** Shows the steps of a stage. Leaves out steps whose target is not on the screen. */
  private show(steps: TutorialStep[], finishStage: () => void): void {
    this.#finishStage = finishStage;
    this.remainingSteps = steps.filter(({ target }) => target?.getClientRects().length);
    if (this.remainingSteps.length === 0) finishStage();
  }
}
