import type { ReactNode } from 'react';
import { FooterBar } from '../frames/FooterBar.tsx';
import type { ButtonFrameProps } from './ButtonFrame.tsx';
import { FilledButton } from './FilledButton.tsx';

interface Props extends ButtonFrameProps {
  /** Height of the bar in tenths of a rem. */
  height?: number;
  trailing?: ReactNode;
}

/** Button for the main action of a screen, on a white bar at the bottom. */
export function BottomFooterButton({ height, className, ...button }: Props) {
  return (
    <FooterBar height={height} className={className}>
      <FilledButton {...button} textSize={18} />
    </FooterBar>
  );
}
