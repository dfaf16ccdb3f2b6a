import clsx from 'clsx';
import styles from './Flag.module.css';

/** Their addresses. Each picture is loaded when it is first seen. */
const flags = import.meta.glob<string>('../../../../node_modules/country-flag-icons/3x2/*.svg', {
  query: '?url&no-inline',
  import: 'default',
  eager: true,
});

interface Props {
  /** The two letters of the country. */
  code: string;
  className?: string;
}

/** As wide as it is told, or a little wider than the text around it is high. */
export function Flag({ code, className }: Props) {
  const address = flags[`../../../../node_modules/country-flag-icons/3x2/${code}.svg`];
  return <img className={clsx(styles.flag, className)} src={address} alt="" loading="lazy" />;
}
