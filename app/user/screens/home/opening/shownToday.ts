// Remembers which start dialogs this tab has already shown today. They do not appear again if a mobile browser discards
// the tab and reloads it on the same day.

import { type StoredPreferences, tabPreferences } from '#platform/preferences.ts';

type StartDialog = keyof Pick<StoredPreferences, 'is_first_time' | 'is_first_time_to_rate'>;

const today = () => new Date().toDateString();

export const isShownToday = (dialog: StartDialog) => tabPreferences.get(dialog) === today();

export const markShownToday = (dialog: StartDialog) => tabPreferences.set(dialog, today());
