import { makeAutoObservable, observableShallow } from 'mobx';
import { type Content, Entry, type EntryKind, type EntryOptions, type Opened } from './Entry.ts';

export type Until = (entry: Entry) => boolean;

/** The stack of all screens, dialogs, sheets and menus. A veil (loading overlay) covers it while data is saved. */
export class ScreenStack {
  /** All entries from bottom to top, including closed ones that are still fading out. */
  shown: Entry[] = [];
  /** The address that opens once start-up and sign-in are complete. */
  destination: string | undefined;

  constructor() {
    makeAutoObservable(this, { shown: observableShallow }, { autoBind: true });
  }

  get open(): Entry[] {
    return this.shown.filter(({ isOpen }) => isOpen);
  }

  get screens(): Entry[] {
    return this.open.filter(({ kind }) => kind === 'screen');
  }

  get top(): Entry | undefined {
    return this.open.at(-1);
  }

  /** The remaining screen when only one is open, otherwise undefined. */
  get lastScreen(): Entry | undefined {
    return this.screens.length === 1 ? this.screens[0] : undefined;
  }

  /** Number of times that the user can go back before leaving the app. */
  get stepsBack(): number {
    return Math.max(
      this.open.reduce((steps, entry) => steps + entry.stepsBack, -1),
      0,
    );
  }

  get address(): string {
    return this.open.findLast(({ options }) => options.address)?.options.address ?? this.destination ?? '/';
  }

  headFor(address: string | undefined): void {
    this.destination = address;
  }

  push<Result>(kind: EntryKind, page: Content<Result>, options?: EntryOptions): Opened<Result> {
    const isPersonal = options?.isPersonal ?? this.screens.at(-1)?.options.isPersonal ?? false;
    const entry = new Entry(this, kind, { ...options, isPersonal });
    const handle = entry as Opened<Result>;
    entry.page = typeof page === 'function' ? page(handle) : page;
    const overlayIndex = this.shown.findIndex((shown) => shown.kind === 'veil' && shown.isOpen);
    this.shown.splice(overlayIndex < 0 ? this.shown.length : overlayIndex, 0, entry);
    return handle;
  }

  /**
   * All entries above the topmost one for which `until` holds, or all entries if there is none. Excludes veils, which
   * only their owner closes.
   */
  above(until: Until): Entry[] {
    const entries = this.open.filter(({ kind }) => kind !== 'veil');
    return entries.slice(entries.findLastIndex(until) + 1);
  }

  closeAll(entries: Entry[]): void {
    for (const entry of [...entries].reverse()) entry.close();
  }

  goBack(steps: number): void {
    for (let step = 0; step < steps; step++) this.top?.goBack();
  }

  /** Removes a closed entry after it has faded out. */
  forget(entry: Entry): void {
    this.shown = this.shown.filter((shown) => shown !== entry);
  }
}
