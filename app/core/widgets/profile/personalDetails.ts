// Rules for the personal details that users enter at sign-up and when they edit their account.

import type { ProfileType } from '../../models/enumerations.ts';

/** "user" is a person, and "intermediary" is a company. */
export const accountTypes = ['user', 'intermediary'] as const satisfies ProfileType[];

export const isName = (text: string) => text.trim() !== '';

export const isEmailOrNone = (text: string) => /^$|^[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/.test(text.trim());
