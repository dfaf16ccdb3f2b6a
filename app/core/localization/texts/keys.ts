import type general from './general.json';

/** Every key of the files in this folder. A new file joins here. */
export type TextKey = keyof typeof general;
