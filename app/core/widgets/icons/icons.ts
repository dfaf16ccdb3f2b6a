import type { IconName as FontAwesomeName } from '@fortawesome/free-solid-svg-icons';

type Available =
  | FontAwesomeName
  | `regular/${FontAwesomeName}`
  | `brands/${FontAwesomeName}`
  | `account/${string}`
  | `services/${string}`
  | `states/${string}`
  | `logo/${string}`;

/**
 * The icons that the page carries, each once. Add the one you need: solid ones of Font Awesome Free by their name, its
 * "regular/" and "brands/" ones, and the house's own from `theme/art`.
 */
export const icons = [
  'arrow-left',
  'arrows-rotate',
  'check',
  'chevron-right',
  'circle-check',
  'envelope',
  'logo/outline',
  'magnifying-glass',
  'phone',
  'states/alert',
  'states/bin',
  'states/refresh',
  'states/sad',
  'states/success',
  'states/upload',
] as const satisfies readonly Available[];

export type IconName = (typeof icons)[number];
