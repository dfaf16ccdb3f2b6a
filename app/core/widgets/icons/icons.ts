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
  'account/ads',
  'account/cash',
  'account/edit',
  'account/favourites',
  'account/money',
  'account/rating',
  'account/services',
  'angle-down',
  'arrow-down',
  'arrow-left',
  'arrow-up',
  'arrow-up-right-from-square',
  'arrows-rotate',
  'ban',
  'bell',
  'brands/facebook',
  'brands/instagram',
  'brands/snapchat',
  'brands/twitter',
  'brands/youtube',
  'caret-down',
  'caret-left',
  'chart-line',
  'check',
  'chevron-left',
  'chevron-right',
  'circle',
  'circle-check',
  'circle-info',
  'clipboard',
  'clock',
  'comment-dots',
  'comment-sms',
  'comments',
  'crown',
  'earth-africa',
  'envelope',
  'file-lines',
  'hand-pointer',
  'heart',
  'house',
  'image',
  'images',
  'list',
  'location-crosshairs',
  'location-dot',
  'logo/outline',
  'magnifying-glass',
  'map',
  'microphone',
  'pause',
  'phone',
  'photo-film',
  'play',
  'plus',
  'qrcode',
  'regular/heart',
  'ruler-combined',
  'services/photography',
  'sort',
  'states/alert',
  'states/bin',
  'states/bulb',
  'states/failure',
  'states/flash-always',
  'states/flash-auto',
  'states/flash-off',
  'states/no-location',
  'states/refresh',
  'states/sad',
  'states/star',
  'states/star-empty',
  'states/star-half',
  'states/success',
  'states/upload',
  'stop',
  'tags',
  'user',
  'video',
  'xmark',
] as const satisfies readonly Available[];

export type IconName = (typeof icons)[number];
