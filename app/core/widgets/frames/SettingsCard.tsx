import type { ReactNode } from 'react';
import { RoundedContainer } from './RoundedContainer.tsx';
import styles from './SettingsCard.module.css';

/** A card of `SettingsItem`s, with a fine line between them. */
export const SettingsCard = ({ children }: { children: ReactNode }) => (
  <RoundedContainer className={styles.card}>{children}</RoundedContainer>
);
