// How this house looks: colours by their meaning, type, sizes, and MUI's components dressed in them.

import { CacheProvider } from '@emotion/react';
import { ThemeProvider } from '@mui/material/styles';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useLayoutEffect } from 'react';
import { isArabic } from '#core/localization/language.ts';
import { leftToRight, rightToLeft } from './directions.ts';

/** Gives everything below it the house's look, in the direction of the present language. */
export const AppTheme = observer(function AppTheme({ children }: { children: ReactNode }) {
  const { theme, styles } = isArabic() ? rightToLeft : leftToRight;
  const lang = isArabic() ? 'ar' : 'en';

  useLayoutEffect(() => {
    document.documentElement.lang = lang;
    document.documentElement.dir = theme.direction;
  }, [lang, theme.direction]);

  return (
    <CacheProvider value={styles}>
      <ThemeProvider theme={theme}>{children}</ThemeProvider>
    </CacheProvider>
  );
});
