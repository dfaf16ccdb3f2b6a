import clsx from 'clsx';
import { useState } from 'react';
import { LoadingIndicator } from '../../widgets/LoadingIndicator.tsx';
import { LoadFailed } from '../../widgets/lists/LoadFailed.tsx';
import styles from './PageFrame.module.css';

interface Props {
  title: string;
  address: string;
  /** A picture as wide as the screen, in place of a page. */
  isPicture: boolean;
}

/** A page of another site. Its scripts do not run, and it leads nowhere else. */
export function PageFrame({ title, address, isPicture }: Props) {
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading');
  if (state === 'failed') return <LoadFailed tryAgain={() => setState('loading')} />;

  const content = { className: clsx(state === 'shown' && styles.shown), src: address, onLoad: () => setState('shown') };
  return (
    <div className={styles.frame}>
      {state === 'loading' && <LoadingIndicator />}
      {isPicture ? (
        <img {...content} alt={title} onError={() => setState('failed')} />
      ) : (
        <iframe {...content} title={title} sandbox="" />
      )}
    </div>
  );
}
