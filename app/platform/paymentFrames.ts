import type { PaymentMessage } from '#wire/payments.ts';
import { serviceAddress } from './address.ts';

/** Content of a message. Its types are unchecked, because a page can send anything. */
export type FrameMessage = { checkout?: unknown; walletToken?: unknown };

/** Listens only to the payment provider's page in the frame. Returns a function that removes the listener. */
export function listenToFrame(frame: () => HTMLIFrameElement | null, told: (message: FrameMessage) => void) {
  const hear = ({ source, origin, data }: MessageEvent<PaymentMessage>) => {
    const isFrames = source !== null && source === frame()?.contentWindow;
    if (isFrames && origin === new URL(serviceAddress('/'), location.origin).origin) told(Object(data));
  };
  addEventListener('message', hear);
  return () => removeEventListener('message', hear);
}
