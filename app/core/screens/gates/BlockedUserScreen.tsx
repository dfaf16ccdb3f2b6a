import { useEffect } from 'react';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import styles from './EmptyGate.module.css';

/** Shown instead of the app to blocked users. From its dialog, they can only open the contact page. */
export function BlockedUserScreen() {
  useEffect(() => {
    FeedbackService.instance.showUserBlockedDialog();
  }, []);
  return <div className={styles.empty} />;
}
