import { when } from 'mobx';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { type FrameMessage, listenToFrame } from '#platform/paymentFrames.ts';
import { useEntry } from '../../navigation/EntryContext.ts';
import { LoadingIndicator } from '../../widgets/LoadingIndicator.tsx';
import styles from './PaymentFrame.module.css';

interface Props {
  title: string;
  url: string;
  /** Called when the embedded page reports its result. */
  onMessage: (message: FrameMessage) => void;
}

/** Embeds a page of the payment provider. The sandbox prevents the page from replacing the app in the browser tab. */
export function PaymentFrame({ title, url, onMessage }: Props) {
  const entry = useEntry();
  const frame = useRef<HTMLIFrameElement>(null);
  const [isLoading, setIsLoading] = useState(true);
  const handleMessage = useEffectEvent(onMessage);
  useEffect(() => listenToFrame(() => frame.current, handleMessage), []);
  // When the screen closes, the app goes back in the browser history. Remove the frame before that, because going back
  // would load the previous page inside the frame again.
  useEffect(() => {
    const removeFrame = () => frame.current?.remove();
    return when(() => !entry.isOpen, removeFrame);
  }, [entry]);

  return (
    <div className={styles.frame}>
      <iframe
        ref={frame}
        src={url}
        title={title}
        sandbox="allow-forms allow-scripts allow-same-origin"
        onLoad={() => setIsLoading(false)}
      />
      {isLoading && (
        <div className={styles.loading}>
          <LoadingIndicator />
        </div>
      )}
    </div>
  );
}
