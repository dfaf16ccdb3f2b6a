// System notifications, which are shown while the app is hidden, and the number on the app's icon.

import { preferences } from './preferences.ts';

type SystemNotice = {
  title: string;
  body: string;
  /** Route to open when the notification is tapped. */
  route: string;
};

/** The service worker shows the notifications. Without service workers, there are no notifications. */
const worker = globalThis.navigator?.serviceWorker;

export const systemNotices = {
  /**
   * Asks for the permission at the next tap, because browsers may ignore a request without a tap. Asks once per device.
   */
  askAtNextTap(): void {
    if (!worker || !globalThis.Notification || preferences.get('asked_for_notices')) return;
    const requestPermission = () => {
      preferences.set('asked_for_notices', true);
      void Notification.requestPermission();
    };
    addEventListener('click', requestPermission, { once: true });
  },

  /** Returns whether the notification was shown. It is not shown while the app is visible. */
  async show({ title, body, route }: SystemNotice): Promise<boolean> {
    if (!worker || !document.hidden || globalThis.Notification?.permission !== 'granted') return false;
    const registration = await worker.getRegistration();
    const icons = { icon: '/icons/app-icon-192.png', badge: '/icons/badge.png' };
    await registration?.showNotification(title, { ...icons, body, data: route });
    return registration !== undefined;
  },

  /** Calls `onTap` with the route of each notification that the user taps. */
  listen(onTap: (route: string) => void): void {
    worker?.addEventListener('message', ({ data }) => typeof data?.route === 'string' && onTap(data.route));
  },

  /** 0 removes the badge. */
  setBadge(count: number): void {
    globalThis.navigator?.setAppBadge?.(count).catch(() => {});
  },
};
