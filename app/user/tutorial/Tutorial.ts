// The first run: marks that point at what matters most on the home map, one after the other.

import { makeAutoObservable, observableRef, when } from 'mobx';
import type { TextKey } from '#core/localization/texts/keys.ts';
import { preferences } from '#platform/preferences.ts';
import type { AppNavigationBarState } from '../bar/AppNavigationBarState.tsx';

export interface Mark {
  target: HTMLElement | null;
  shape: 'box' | 'circle';
  /** On which side of the target the words stand. */
  side: 'above' | 'below';
  title: TextKey;
  description: TextKey;
}

const patience = 3000;

/** It begins in the menu of the home map's own bar, which it opens, and goes on among the map's buttons. */
export class Tutorial {
  /** Of the present stage; the first one shows. */
  marks: Mark[] = [];
  /** It has been seen, or comes again at another start. */
  isOver = preferences.get('is_first_time_tutotial') === true;
  /** The home map hands them in. */
  filterButton: HTMLElement | null = null;
  logoButton: HTMLElement | null = null;
  #finishStage = () => {};
  #isActive = true;
  readonly #bar: AppNavigationBarState;

  constructor(bar: AppNavigationBarState) {
    this.#bar = bar;
    makeAutoObservable(this, { marks: observableRef, filterButton: false, logoButton: false }, { autoBind: true });
    if (!this.isOver) bar.openMenu();
  }

  async start(): Promise<void> {
    if (this.isOver) return;
    // The services are still on their way. Without them it goes on.
    await when(() => this.#bar.firstServiceRow !== null, { timeout: patience }).catch(() => {});
    if (this.#isActive) this.showMenu();
  }

  /** A tap anywhere leads on. */
  next(): void {
    this.marks = this.marks.slice(1);
    if (this.marks.length === 0) this.#finishStage();
  }

  /** It never comes again. */
  skip(): void {
    this.marks = [];
    this.isOver = true;
    preferences.set('is_first_time_tutotial', true);
  }

  /** It comes again at the next start. */
  dispose(): void {
    this.#isActive = false;
    this.isOver = true;
    this.marks = [];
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

  /** Without those whose target is not on the screen. */
  private show(marks: Mark[], finishStage: () => void): void {
    this.#finishStage = finishStage;
    this.marks = marks.filter(({ target }) => target?.getClientRects().length);
    if (this.marks.length === 0) finishStage();
  }
}
