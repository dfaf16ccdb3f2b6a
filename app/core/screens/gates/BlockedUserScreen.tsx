import { useEffect } from 'react';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import styles from './EmptyGate.module.css';

/** Shown to blocked users instead of the app. A dialog leads them to the contact page. */
export function BlockedUserScreen() {
  useEffect(() => {
    FeedbackService.instance.showUserBlockedDialog();
  }, []);
  return <div className={styles.empty} />;
}
