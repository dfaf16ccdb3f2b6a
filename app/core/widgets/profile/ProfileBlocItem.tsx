import type { ReactNode } from 'react';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import styles from './ProfileBlocItem.module.css';

/** A section of the account page with its own title. */
export function ProfileBlocItem({ blocTitle, children }: { blocTitle: string; children: ReactNode }) {
  return (
    <RoundedContainer className={styles.bloc}>
      <h2>{blocTitle}</h2>
      {children}
    </RoundedContainer>
  );
}
