import type { PaymentMessage } from '#wire/payments.ts';
import { serviceAddress } from './address.ts';

/** Content of a message from an iframe. The values are `unknown`, because the page inside can send anything. */
export type FrameMessage = { checkout?: unknown; walletToken?: unknown };

/**
 * Calls `onMessage` for messages from the services' payment page in the iframe, and ignores messages from other pages.
 * Returns a function that removes the listener.
 */
export function listenToFrame(frame: () => HTMLIFrameElement | null, onMessage: (message: FrameMessage) => void) {
  const handleMessage = ({ source, origin, data }: MessageEvent<PaymentMessage>) => {
    const isFromFrame = source !== null && source === frame()?.contentWindow;
    if (isFromFrame && origin === new URL(serviceAddress('/'), location.origin).origin) onMessage(Object(data));
  };
  addEventListener('message', handleMessage);
  return () => removeEventListener('message', handleMessage);
}
