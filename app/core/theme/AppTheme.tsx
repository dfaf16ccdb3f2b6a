// How this house looks: colours by their meaning, type, sizes.

import './base.css';
import './fonts/tajawal.css';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useLayoutEffect } from 'react';
import { language } from '../localization/language.ts';
import { AppColors } from './AppColors.ts';

const root = document.documentElement;
for (const [name, color] of Object.entries(AppColors)) root.style.setProperty(`--color-${name}`, color);

/** Gives everything below it the house's look, in the direction of the present language. */
export const AppTheme = observer(function AppTheme({ children }: { children: ReactNode }) {
  const { code } = language;

  useLayoutEffect(() => {
    root.lang = code;
    root.dir = code === 'ar' ? 'rtl' : 'ltr';
  });

  return children;
});
