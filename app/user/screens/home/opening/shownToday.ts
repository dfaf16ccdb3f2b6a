// What comes once after a start. A phone that throws the page away and loads it anew starts nothing, while a tab that is never
// closed starts each day.

import { type Kept, tabPreferences } from '#platform/preferences.ts';

type Shown = keyof Pick<Kept, 'is_first_time' | 'is_first_time_to_rate'>;

const today = () => new Date().toDateString();

export const isShownToday = (what: Shown) => tabPreferences.get(what) === today();

export const noteShownToday = (what: Shown) => tabPreferences.set(what, today());
