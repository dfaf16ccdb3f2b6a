import { makeAutoObservable, observableShallow } from 'mobx';
import { type Content, Entry, type EntryHandle, type EntryKind, type EntryOptions } from './Entry.ts';

export type EntryPredicate = (entry: Entry) => boolean;

/** The stack of all open screens, dialogs, sheets, menus and loading overlays. */
export class ScreenStack {
  /** All entries from bottom to top, including closed ones that are still fading out. */
  entries: Entry[] = [];
  /** The address to open when start-up and sign-in are complete. */
  pendingAddress: string | undefined;

  constructor() {
    makeAutoObservable(this, { entries: observableShallow }, { autoBind: true });
  }

  get openEntries(): Entry[] {
    return this.entries.filter(({ isOpen }) => isOpen);
  }

  get screens(): Entry[] {
    return this.openEntries.filter(({ kind }) => kind === 'screen');
  }

  get top(): Entry | undefined {
    return this.openEntries.at(-1);
  }

  /** The open screen if there is exactly one, otherwise undefined. */
  get onlyScreen(): Entry | undefined {
    return this.screens.length === 1 ? this.screens[0] : undefined;
  }

  /** Number of times that the user can go back before leaving the app. */
  get stepsBack(): number {
    return Math.max(
      this.openEntries.reduce((steps, entry) => steps + entry.stepsBack, -1),
      0,
    );
  }

  get address(): string {
    return this.openEntries.findLast(({ options }) => options.address)?.options.address ?? this.pendingAddress ?? '/';
  }

  setPendingAddress(address: string | undefined): void {
    this.pendingAddress = address;
  }

  push<Result>(kind: EntryKind, page: Content<Result>, options?: EntryOptions): EntryHandle<Result> {
    const requiresAccount = options?.requiresAccount ?? this.screens.at(-1)?.options.requiresAccount ?? false;
    const entry = new Entry(this, kind, { ...options, requiresAccount });
    const handle = entry as EntryHandle<Result>;
    entry.page = typeof page === 'function' ? page(handle) : page;
    const overlayIndex = this.entries.findIndex((shown) => shown.kind === 'overlay' && shown.isOpen);
    this.entries.splice(overlayIndex < 0 ? this.entries.length : overlayIndex, 0, entry);
    return handle;
  }

  /**
   * Returns the entries above the topmost one that matches `until`, or all entries if none matches. Leaves out loading
   * overlays, because only the code that opened them may close them.
   */
  entriesAbove(until: EntryPredicate): Entry[] {
    const entries = this.openEntries.filter(({ kind }) => kind !== 'overlay');
    return entries.slice(entries.findLastIndex(until) + 1);
  }

  closeAll(entries: Entry[]): void {
    for (const entry of [...entries].reverse()) entry.close();
  }

  goBack(steps: number): void {
    for (let step = 0; step < steps; step++) this.top?.goBack();
  }

  /** Called when a closed entry has faded out. */
  remove(entry: Entry): void {
    this.entries = this.entries.filter((shown) => shown !== entry);
  }
}
