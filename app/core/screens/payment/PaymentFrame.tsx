import { when } from 'mobx';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { type FrameMessage, listenToFrame } from '#platform/paymentFrames.ts';
import { useEntry } from '../../navigation/EntryContext.ts';
import { LoadingIndicator } from '../../widgets/LoadingIndicator.tsx';
import styles from './PaymentFrame.module.css';

interface Props {
  title: string;
  address: string;
  /** The page has come to an end. */
  told: (message: FrameMessage) => void;
}

/** A page of the payment provider. It cannot lead the app away. */
export function PaymentFrame({ title, address, told }: Props) {
  const entry = useEntry();
  const frame = useRef<HTMLIFrameElement>(null);
  const [isLoading, setIsLoading] = useState(true);
  const hear = useEffectEvent(told);
  useEffect(() => listenToFrame(() => frame.current, hear), []);
  // Faded out with the rest, it would move along with the history: the browser loads its earlier page again, and can lose
  // a step.
  useEffect(() => {
    const leave = () => frame.current?.remove();
    return when(() => !entry.isOpen, leave);
  }, [entry]);

  return (
    <div className={styles.frame}>
      <iframe
        ref={frame}
        src={address}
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
