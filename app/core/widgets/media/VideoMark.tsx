import { Icon } from '../icons/Icon.tsx';
import styles from './VideoMark.module.css';

/** Over the still of a video, so that nobody takes it for a photo. */
export function VideoMark() {
  return (
    <span className={styles.mark}>
      <Icon name="video" size={20} />
    </span>
  );
}
