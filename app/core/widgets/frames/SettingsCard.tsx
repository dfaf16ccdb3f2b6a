import type { ReactNode } from 'react';
import { RoundedContainer } from './RoundedContainer.tsx';
import styles from './SettingsCard.module.css';

/** A card with `SettingsItem`s, separated by thin lines. */
export const SettingsCard = ({ children }: { children: ReactNode }) => (
  <RoundedContainer className={styles.card}>{children}</RoundedContainer>
);
