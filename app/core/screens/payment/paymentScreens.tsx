// What the rest of the app opens of paying. Its code is loaded with the first of these screens.

import { lazyScreen } from '../../navigation/lazyScreen.tsx';

/**
 * Where every fee is paid:
 * `navigateTo<boolean>(<EntryPaymentScreen … />, { mustLogged: true }).result`.
 *
 * It answers true when the fee is paid, and the services have settled the item then; false when the person left without
 * paying; nothing when something is under review, such as a transfer. Only false is an unpaid fee.
 */
export const EntryPaymentScreen = lazyScreen(() =>
  import('./EntryPaymentScreen.tsx').then((file) => file.EntryPaymentScreen),
);

/** The saved cards, to add to, edit and delete. */
export const MyEditableCardsScreen = lazyScreen(() =>
  import('./cards/MyEditableCardsScreen.tsx').then((file) => file.MyEditableCardsScreen),
);
