import { network } from '#platform/network.ts';
import type { Opened } from '../navigation/Entry.ts';
import { FeedbackService } from './FeedbackService.tsx';

/** Says so when the network is gone, for as long as it is. */
export class ConnectivityService {
  static readonly instance = new ConnectivityService();

  private isListening = false;
  private dialog: Opened | undefined;

  initializeConnectivityListeners(): void {
    if (this.isListening) return;
    this.isListening = true;
    network.watch((isConnected) => {
      if (isConnected) this.dialog?.close();
      else this.sayNoInternet();
    });
  }

  /** The dialog closes when the network is back. */
  sayNoInternet(): Opened {
    this.dialog = FeedbackService.instance.showNoInternetDialog();
    return this.dialog;
  }

  checkIfConnected(): Promise<boolean> {
    return network.isConnected();
  }
}
