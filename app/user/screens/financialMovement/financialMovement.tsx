// The screen of what a person owes and has paid, for those who open it. Its code is loaded then.

import { lazyScreen } from '#core/navigation/lazyScreen.tsx';

export const FinancialMovementScreen = lazyScreen(() =>
  import('./FinancialMovementScreen.tsx').then((file) => file.FinancialMovementScreen),
);
