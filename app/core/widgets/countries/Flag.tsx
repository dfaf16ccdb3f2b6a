import clsx from 'clsx';
import styles from './Flag.module.css';

const flagUrls = import.meta.glob<string>('../../../../node_modules/country-flag-icons/3x2/*.svg', {
  query: '?url&no-inline',
  import: 'default',
  eager: true,
});

interface Props {
  /** Two-letter country code. */
  code: string;
  className?: string;
}

/** The flag of a country. `className` can change its width. */
export function Flag({ code, className }: Props) {
  const url = flagUrls[`../../../../node_modules/country-flag-icons/3x2/${code}.svg`];
  return <img className={clsx(styles.flag, className)} src={url} alt="" loading="lazy" />;
}
