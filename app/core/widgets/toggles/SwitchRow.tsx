import { type ReactNode, useId } from 'react';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { CustomSwitchButton } from './CustomSwitchButton.tsx';
import styles from './SwitchRow.module.css';

interface Props {
  value: boolean;
  onChange: (value: boolean) => void;
  children: ReactNode;
}

/** Something that is so or not. */
export function SwitchRow({ value, onChange, children }: Props) {
  const id = useId();
  return (
    <RoundedContainer className={styles.row}>
      <label htmlFor={id}>{children}</label>
      <CustomSwitchButton id={id} value={value} onChange={onChange} />
    </RoundedContainer>
  );
}
