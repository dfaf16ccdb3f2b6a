import { useEffect } from 'react';
import { AppColors } from './AppColors.ts';

/** Colours the phone's bar above the page while a screen is there. Without it, the bar has the colour of the headers. */
export function useBarColor(color: string): void {
  useEffect(() => {
    const bar = document.querySelector<HTMLMetaElement>('meta[name="theme-color"]');
    if (!bar) return;
    bar.content = color;
    return () => {
      bar.content = AppColors.title;
    };
  }, [color]);
}
