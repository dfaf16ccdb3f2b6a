// Lazily loaded version of the screen that lists the user's fees.

import { lazyScreen } from '#core/navigation/lazyScreen.tsx';

export const FinancialMovementScreen = lazyScreen(() =>
  import('./FinancialMovementScreen.tsx').then((file) => file.FinancialMovementScreen),
);
