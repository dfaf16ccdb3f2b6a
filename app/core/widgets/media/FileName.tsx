import clsx from 'clsx';
import styles from './FileName.module.css';

/** A file name on one line. If it is cut off, the extension stays visible. */
export function FileName({ name = '', className }: { name?: string | undefined; className?: string | undefined }) {
  const [extension = ''] = /\.[^.\s]{1,5}$/.exec(name) ?? [];
  return (
    <bdi className={clsx(styles.name, className)}>
      <span>{name.slice(0, name.length - extension.length)}</span>
      {extension}
    </bdi>
  );
}
