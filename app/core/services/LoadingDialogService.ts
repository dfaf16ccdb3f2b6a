import type { Opened } from '#core/navigation/Entry.ts';
import { openVeil } from '#core/navigation/navigation.ts';

/** The veil for code that shows and ends it in different places. There is one for all of them. */
export class LoadingDialogService {
  static readonly instance = new LoadingDialogService();

  private veil: Opened | undefined;

  showLoading(): void {
    if (!this.veil?.isOpen) this.veil = openVeil();
  }

  hideLoading(): void {
    this.veil?.close();
  }
}
