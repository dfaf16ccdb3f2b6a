import { useEffect } from 'react';
import { AppColors } from './AppColors.ts';

/**
 * Sets the color of the phone's status bar while the calling screen is mounted. Other screens use the headers' color.
 */
export function useStatusBarColor(color: string): void {
  useEffect(() => {
    const metaElement = document.querySelector<HTMLMetaElement>('meta[name="theme-color"]');
    if (!metaElement) return;
    metaElement.content = color;
    return () => {
      metaElement.content = AppColors.title;
    };
  }, [color]);
}
