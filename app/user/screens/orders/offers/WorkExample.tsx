import { Picture } from '#core/widgets/pictures/Picture.tsx';
import styles from './WorkExample.module.css';

/** Pictures of a provider's previous work. */
export function WorkExample({ addresses }: { addresses: readonly string[] }) {
  return (
    <ul className={styles.grid}>
      {addresses.map((address) => (
        <li key={address}>
          <Picture url={address} />
        </li>
      ))}
    </ul>
  );
}
