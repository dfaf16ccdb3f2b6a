import { Icon } from '../icons/Icon.tsx';
import styles from './CentrePin.module.css';

/** A pin over a map. Its tip marks the centre of the map. */
export const CentrePin = () => <Icon name="location-dot" size={35} color="danger" className={styles.pin} />;
