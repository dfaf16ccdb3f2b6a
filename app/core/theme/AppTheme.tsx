// Applies the app's theme: colors, fonts and text size.

import './base.css';
import './fonts/tajawal.css';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useLayoutEffect } from 'react';
import { iphoneTextScale } from '#platform/textScale.ts';
import { visibility } from '#platform/visibility.ts';
import { language } from '../localization/language.ts';
import { AppColors } from './AppColors.ts';

const root = document.documentElement;
for (const [name, color] of Object.entries(AppColors)) root.style.setProperty(`--color-${name}`, color);

function applyTextScale(): void {
  const scale = iphoneTextScale();
  if (scale) root.style.setProperty('--text-scale', `${scale}`);
}
applyTextScale();
// The user may have changed the text size in the phone's settings while the app was in the background.
visibility.watch(applyTextScale);

/** Sets the language and text direction of the document. */
export const AppTheme = observer(function AppTheme({ children }: { children: ReactNode }) {
  const { code } = language;

  useLayoutEffect(() => {
    root.lang = code;
    root.dir = code === 'ar' ? 'rtl' : 'ltr';
  });

  return children;
});
