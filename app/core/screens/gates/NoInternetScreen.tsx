import { useEffect } from 'react';
import { useEntry } from '../../navigation/EntryContext.ts';
import { navigateNamedRemoveUntil } from '../../navigation/navigation.ts';
import { ConnectivityService } from '../../services/ConnectivityService.ts';
import styles from './EmptyGate.module.css';

/** Shown instead of the splash screen if the app starts offline. The splash screen opens when the network is back. */
export function NoInternetScreen() {
  const screen = useEntry();

  useEffect(() => {
    const connectivity = ConnectivityService.instance;
    connectivity.showNoInternetDialog().result.then(() => screen.isOpen && navigateNamedRemoveUntil('/intro_screen'));
    connectivity.initializeConnectivityListeners();
  }, [screen]);

  return <div className={styles.empty} />;
}
