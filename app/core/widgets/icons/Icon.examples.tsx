import styles from './Icon.examples.module.css';
import { Icon } from './Icon.tsx';
import { icons } from './icons.ts';

export const All = () => (
  <ul className={styles.icons}>
    {icons.map((name) => (
      <li key={name} dir="ltr">
        <Icon name={name} size={24} color="title" />
        {name}
      </li>
    ))}
  </ul>
);

export const Directional = () => <Icon name="arrow-left" size={24} directional label="back" />;
