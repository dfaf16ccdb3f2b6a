import { useEffect } from 'react';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import styles from './EmptyGate.module.css';

/** All that somebody sees whose account is blocked. The only way on leads to the contact page. */
export function BlockedUserScreen() {
  useEffect(() => {
    FeedbackService.instance.showUserBlockedDialog();
  }, []);
  return <div className={styles.empty} />;
}
