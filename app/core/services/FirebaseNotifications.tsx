// Push messages: a banner with a sound while the app is visible, a system notification while it is hidden.

import { autorun, when } from 'mobx';
import { type PushMessage, pushes } from '#platform/push.ts';
import { playSound } from '#platform/sound.ts';
import { systemNotices } from '#platform/systemNotices.ts';
import { whenVisible } from '#platform/whenVisible.ts';
import { isAlreadyOpen, openDeepLink } from '../navigation/deepLinks.ts';
import { stack } from '../navigation/navigation.ts';
import noticeSound from '../theme/sounds/notice.mp3';
import orderSound from '../theme/sounds/order.mp3';
import { notices } from '../widgets/notices/notices.ts';
import { PushBanner } from '../widgets/notices/PushBanner.tsx';
import { SettingsProvider } from './SettingsProvider.ts';

export class FirebaseNotifications {
  static readonly instance = new FirebaseNotifications();

  private isSetUp = false;
  private latestMessage: PushMessage | undefined;

  /** The listeners stay active until the app is closed, no matter who is signed in. */
  setUpListeners(): void {
    if (this.isSetUp) return;
    this.isSetUp = true;
    const settings = SettingsProvider.instance;
    // If several messages arrived while the app was closed, show only the newest. The user finds all of them in the
    // app.
    pushes.listen((messages) => void this.onMessage(messages.at(-1) as PushMessage));
    systemNotices.listen(openDeepLink);
    autorun(() => {
      const { unseenMessagesCount = 0, userNotificationsCount = 0 } = settings.appUser ?? {};
      systemNotices.setBadge(unseenMessagesCount + userNotificationsCount);
    });
    when(() => settings.appUser !== undefined && stack.screens.some(isHome), systemNotices.askAtNextTap);
  }

  private async onMessage(message: PushMessage): Promise<void> {
    this.latestMessage = message;
    const { title = '', body = '' } = message.notification ?? {};
    const route = routeOf(message);
    if (await systemNotices.show({ title, body, route })) return;
    await whenVisible();
    if (this.latestMessage !== message) return;

    if (!SettingsProvider.instance.appUser?.muteUserNotificationSound) playSound(soundOf(message));
    if (isAlreadyOpen(route)) return;
    const closeBanner = notices.show({
      kind: 'push',
      place: 'top',
      seconds: bannerSeconds,
      content: (
        <PushBanner
          title={title}
          body={body}
          open={() => {
            closeBanner();
            if (route) openDeepLink(route);
          }}
          close={() => closeBanner()}
        />
      ),
    });
    // If the user opens the linked page without tapping the banner, close the banner, because it would cover the back
    // button.
    when(() => isAlreadyOpen(route), closeBanner, { timeout: bannerSeconds * 1000, onError: () => {} });
  }
}

const bannerSeconds = 8;

const isHome = ({ name }: { name?: string | undefined }) => name === '/HomeScreen';

/**
 * The address that a tap on the message opens. A message never opens a client's page: by design, users open it from the
 * list of notifications.
 */
function routeOf({ data }: PushMessage): string {
  const { route = '' } = data ?? {};
  return route.includes('my_client_details_screen') ? '' : route;
}

const soundOf = (message: PushMessage) =>
  JSON.stringify(message).includes('main_order_details_screen') ? orderSound : noticeSound;
