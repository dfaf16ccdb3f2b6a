// How this house looks: colours by their meaning, type, sizes, and MUI's components dressed in them.

import './base.css';
import './fonts/tajawal.css';
import { CacheProvider } from '@emotion/react';
import { ThemeProvider } from '@mui/material/styles';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useLayoutEffect } from 'react';
import { language } from '../localization/language.ts';
import { AppColors } from './AppColors.ts';
import { muiStyles } from './muiStyles.ts';
import { muiTheme } from './muiTheme.ts';

const looks = {
  ar: { theme: muiTheme('rtl'), styles: muiStyles('rtl') },
  en: { theme: muiTheme('ltr'), styles: muiStyles('ltr') },
};

const root = document.documentElement;
for (const [name, color] of Object.entries(AppColors)) root.style.setProperty(`--color-${name}`, color);

/** Gives everything below it the house's look, in the direction of the present language. */
export const AppTheme = observer(function AppTheme({ children }: { children: ReactNode }) {
  const { code } = language;
  const { theme, styles } = looks[code];

  useLayoutEffect(() => {
    root.lang = code;
    root.dir = theme.direction;
  });

  return (
    <CacheProvider value={styles}>
      <ThemeProvider theme={theme}>{children}</ThemeProvider>
    </CacheProvider>
  );
});
