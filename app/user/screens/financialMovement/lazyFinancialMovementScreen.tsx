// The screen that lists the user's fees. Its code is loaded when the user opens it for the first time.

import { lazyScreen } from '#core/navigation/lazyScreen.tsx';

export const FinancialMovementScreen = lazyScreen(() =>
  import('./FinancialMovementScreen.tsx').then((file) => file.FinancialMovementScreen),
);
