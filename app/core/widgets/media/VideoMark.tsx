import { Icon } from '../icons/Icon.tsx';
import styles from './VideoMark.module.css';

/** Icon on top of a video's still frame, which could be mistaken for a photo. */
export function VideoMark() {
  return (
    <span className={styles.mark}>
      <Icon name="video" size={20} />
    </span>
  );
}
