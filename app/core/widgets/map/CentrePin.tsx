import { Icon } from '../icons/Icon.tsx';
import styles from './CentrePin.module.css';

/** Its point stands on the middle of the map that it lies over. */
export const CentrePin = () => <Icon name="location-dot" size={35} color="danger" className={styles.pin} />;
