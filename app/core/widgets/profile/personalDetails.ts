// What an account asks of a person, at its beginning and whenever they change it.

import type { ProfileType } from '../../models/enumerations.ts';

/** Persons and companies. */
export const accountTypes = ['user', 'intermediary'] as const satisfies ProfileType[];

export const isName = (text: string) => text.trim() !== '';

/** One can do without. */
export const isEmailOrNone = (text: string) => /^$|^[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/.test(text.trim());
