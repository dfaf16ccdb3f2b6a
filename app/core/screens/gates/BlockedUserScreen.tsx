import { useEffect } from 'react';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import styles from './EmptyGate.module.css';

/** The only screen that a blocked user can see. Its dialog leads to the contact page and nowhere else. */
export function BlockedUserScreen() {
  useEffect(() => {
    FeedbackService.instance.showUserBlockedDialog();
  }, []);
  return <div className={styles.empty} />;
}
