import { brand } from '#wire/brand.ts';

/** The house's colours by what they mean. Style sheets have them as `var(--color-action)` and so on. */
export const AppColors = {
  /** The main action, acceptance, the selected marker. */
  action: brand.green,
  /** An action that cannot be taken now. */
  disabled: '#d5d8dc',
  /** The lesser of two buttons, spinners, lines. */
  quiet: '#e4e6e8',

  /** Titles, prices, campaigns not seen yet, regions. */
  title: brand.deep,
  /** The app's own blue: what is chosen. */
  chosen: brand.blue,
  /** What the app says of its own accord, and that it is at work. */
  notice: brand.light,
  text: '#6c7887',
  /** Hints and secondary text. */
  hint: '#aab2bc',

  page: '#f5f6fa',
  surface: '#ffffff',
  shadow: '#a8b1db1a',
  /** Over everything that lies behind a dialog. */
  dialogBackground: '#00000033',

  /** Special and platform offers, stars. */
  special: '#f8cb4e',
  specialSeen: '#fbe29c',
  seen: '#8ba0bb',
  favourite: '#ee1e1e',
  /** A weak rating, and a bad one; prices that fall. */
  weak: '#ffa52a',
  bad: '#ee1e1e',
  /** Failures, and what cannot be undone. */
  danger: '#f44336',
} as const;

export type AppColor = keyof typeof AppColors;

/** The value for a style that takes one of these colours. */
export const colorVariable = (color: AppColor) => `var(--color-${color})`;
