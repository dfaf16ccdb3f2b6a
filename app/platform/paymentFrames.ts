import type { PaymentMessage } from '#wire/payments.ts';
import { serviceAddress } from './address.ts';

/** What is in it. A page can say anything. */
export type FrameMessage = { checkout?: unknown; walletToken?: unknown };

/** Listens to what a page of the payment provider says in a frame, and to nobody else. Answers how to stop. */
export function listenToFrame(frame: () => HTMLIFrameElement | null, told: (message: FrameMessage) => void) {
  const hear = ({ source, origin, data }: MessageEvent<PaymentMessage>) => {
    const isFrames = source !== null && source === frame()?.contentWindow;
    if (isFrames && origin === new URL(serviceAddress('/'), location.origin).origin) told(Object(data));
  };
  addEventListener('message', hear);
  return () => removeEventListener('message', hear);
}
