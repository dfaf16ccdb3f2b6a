import type { ReactNode } from 'react';
import { FooterBar } from '../frames/FooterBar.tsx';
import type { ButtonFrameProps } from './ButtonFrame.tsx';
import { FilledButton } from './FilledButton.tsx';

interface Props extends ButtonFrameProps {
  /** Of the bar, in units of the design. */
  height?: number;
  trailing?: ReactNode;
}

/** The main action of a whole screen, on a white bar at its foot. */
export function BottomFooterButton({ height, className, ...button }: Props) {
  return (
    <FooterBar height={height} className={className}>
      <FilledButton {...button} textSize={18} />
    </FooterBar>
  );
}
