import { makeAutoObservable, observableShallow } from 'mobx';
import { type Content, Entry, type EntryKind, type EntryOptions, type Opened } from './Entry.ts';

export type Until = (entry: Entry) => boolean;

/** What lies on what: all screens, dialogs and sheets of the app, and the veil above them while something is saved. */
export class ScreenStack {
  /** From the lowest to the highest, with those that are closed and still fading out. */
  shown: Entry[] = [];
  /** The address of what opens once the start and the sign-in are passed. */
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

  /** The only screen that is left, if it is the only one. */
  get lastScreen(): Entry | undefined {
    return this.screens.length === 1 ? this.screens[0] : undefined;
  }

  /** How often the person can go back before that leaves the app. */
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
    const opened = entry as Opened<Result>;
    entry.page = typeof page === 'function' ? page(opened) : page;
    const veil = this.shown.findIndex((shown) => shown.kind === 'veil' && shown.isOpen);
    this.shown.splice(veil < 0 ? this.shown.length : veil, 0, entry);
    return opened;
  }

  /** What lies above the nearest entry that is to stay, or everything. A veil is its owner's, so it never counts. */
  above(stays: Until): Entry[] {
    const entries = this.open.filter(({ kind }) => kind !== 'veil');
    return entries.slice(entries.findLastIndex(stays) + 1);
  }

  closeAll(entries: Entry[]): void {
    for (const entry of [...entries].reverse()) entry.close();
  }

  goBack(steps: number): void {
    for (let step = 0; step < steps; step++) this.top?.goBack();
  }

  /** To be called when a closed entry has faded out. */
  forget(entry: Entry): void {
    this.shown = this.shown.filter((shown) => shown !== entry);
  }
}
