import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { tr } from '#core/localization/tr.ts';
import { stack } from '#core/navigation/navigation.ts';
import { StackView } from '#core/navigation/StackView.tsx';
import { AppTheme } from '#core/theme/AppTheme.tsx';

export const App = observer(function App() {
  const hasScreen = stack.entries.length > 0;
  useEffect(() => {
    if (hasScreen) document.getElementById('splash')?.remove();
  }, [hasScreen]);

  const title = stack.screens.at(-1)?.title;
  return (
    <AppTheme>
      <title>{title ? `${title} - ${tr('vorlen')}` : tr('vorlen')}</title>
      <StackView />
    </AppTheme>
  );
});
