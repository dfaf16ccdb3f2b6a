import type { Opened } from '#core/navigation/Entry.ts';
import { network } from '#platform/network.ts';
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
      else this.dialog = FeedbackService.instance.showNoInternetDialog();
    });
  }

  checkIfConnected(): Promise<boolean> {
    return network.isConnected();
  }
}
