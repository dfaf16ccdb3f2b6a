import clsx from 'clsx';
import { useState } from 'react';
import { LoadingIndicator } from '../../widgets/LoadingIndicator.tsx';
import { LoadFailed } from '../../widgets/lists/LoadFailed.tsx';
import styles from './PageFrame.module.css';

interface Props {
  title: string;
  address: string;
  /** Whether `address` is a picture instead of a web page. A picture is shown as wide as the screen. */
  isPicture: boolean;
}

/** Embeds a page of another site. The sandbox blocks scripts and keeps the page from navigating the app away. */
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
