import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { StackView } from '#core/navigation/StackView.tsx';
import { AppTheme } from '#core/theme/AppTheme.tsx';

export const App = observer(function App() {
  return (
    <AppTheme>
      <title>{tr('vorlen')}</title>
      <StackView />
    </AppTheme>
  );
});
