import { Icon } from '../icons/Icon.tsx';
import styles from './VideoMark.module.css';

/** Icon that distinguishes a video's still frame from a photo. */
export function VideoMark() {
  return (
    <span className={styles.mark}>
      <Icon name="video" size={20} />
    </span>
  );
}
