import { makeAutoObservable } from 'mobx';
import { network } from '#platform/network.ts';
import type { EntryHandle } from '../navigation/Entry.ts';
import { FeedbackService } from './FeedbackService.tsx';

/** Shows a dialog while there is no network. */
export class ConnectivityService {
  static readonly instance = new ConnectivityService();

  isConnected = true;
  #isListening = false;
  #dialog: EntryHandle | undefined;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  initializeConnectivityListeners(): void {
    if (this.#isListening) return;
    this.#isListening = true;
    network.watch(this.onConnectionChange);
  }

  /** Shows a dialog that closes when the network is back. */
  showNoInternetDialog(): EntryHandle {
    this.#dialog = FeedbackService.instance.showNoInternetDialog();
    return this.#dialog;
  }

  checkIfConnected(): Promise<boolean> {
    return network.isConnected();
  }

  private onConnectionChange(isConnected: boolean): void {
    this.isConnected = isConnected;
    if (isConnected) this.#dialog?.close();
    else this.showNoInternetDialog();
  }
}
