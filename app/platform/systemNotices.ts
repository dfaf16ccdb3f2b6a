// Notices that the phone itself shows while the app is hidden, and the number on the app's icon.

import { preferences } from './preferences.ts';

type SystemNotice = {
  title: string;
  body: string;
  /** The route that a tap opens. */
  route: string;
};

/** The service worker draws them: where it is missing, there are none. */
const worker = globalThis.navigator?.serviceWorker;

export const systemNotices = {
  /** Asks for the permission at the next tap. A device is asked once. */
  askAtNextTap(): void {
    if (!worker || !globalThis.Notification || preferences.get('asked_for_notices')) return;
    const ask = () => {
      preferences.set('asked_for_notices', true);
      void Notification.requestPermission();
    };
    addEventListener('click', ask, { once: true });
  },

  /** Answers whether it is shown. It is not while the person sees the app. */
  async show({ title, body, route }: SystemNotice): Promise<boolean> {
    if (!worker || !document.hidden || globalThis.Notification?.permission !== 'granted') return false;
    const registration = await worker.getRegistration();
    const look = { icon: '/icons/app-icon-192.png', badge: '/icons/badge.png' };
    await registration?.showNotification(title, { ...look, body, data: route });
    return registration !== undefined;
  },

  /** Tells the route of a notice that was tapped. */
  listen(tapped: (route: string) => void): void {
    worker?.addEventListener('message', ({ data }) => typeof data?.route === 'string' && tapped(data.route));
  },

  /** None at 0. */
  setBadge(count: number): void {
    globalThis.navigator?.setAppBadge?.(count).catch(() => {});
  },
};
