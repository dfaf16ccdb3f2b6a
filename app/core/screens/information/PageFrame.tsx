import clsx from 'clsx';
import { useState } from 'react';
import { LoadingIndicator } from '../../widgets/LoadingIndicator.tsx';
import { LoadErrorView } from '../../widgets/lists/LoadErrorView.tsx';
import styles from './PageFrame.module.css';

interface Props {
  title: string;
  url: string;
  /** Whether `url` is a picture instead of a web page. A picture is shown as wide as the screen. */
  isPicture: boolean;
}

/** Embeds a page of another site. The sandbox blocks scripts and prevents the page from replacing the app. */
export function PageFrame({ title, url, isPicture }: Props) {
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading');
  if (state === 'failed') return <LoadErrorView onRetry={() => setState('loading')} />;

  const content = { className: clsx(state === 'shown' && styles.shown), src: url, onLoad: () => setState('shown') };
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
