import { StackView } from '#core/navigation/StackView.tsx';
import { AppTheme } from '#core/theme/AppTheme.tsx';

export function App() {
  return (
    <AppTheme>
      <StackView />
    </AppTheme>
  );
}
