// Remembers which dialogs were already shown after a start. Mobile browsers discard background tabs and reload them
// later, which does not count as a start. In a tab that is never closed, every new day counts as a start.

import { type StoredPreferences, tabPreferences } from '#platform/preferences.ts';

type StartDialog = keyof Pick<StoredPreferences, 'is_first_time' | 'is_first_time_to_rate'>;

const today = () => new Date().toDateString();

export const isShownToday = (dialog: StartDialog) => tabPreferences.get(dialog) === today();

export const markShownToday = (dialog: StartDialog) => tabPreferences.set(dialog, today());
