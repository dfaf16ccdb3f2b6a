// The screens behind the names by which messages, links and code of `core` open them, each in a line such as
// `'/order_details_screen': ({ id }) => <OrderDetailsScreen orderId={id} />`.

import { registerRoutes } from '#core/navigation/routes.ts';
import { BlockedUserScreen } from '#core/screens/gates/BlockedUserScreen.tsx';
import { ContactUsScreen } from '#core/screens/information/ContactUsScreen.tsx';
import { HomeScreen } from './screens/home/HomeScreen.tsx';
import { IntroScreen } from './screens/intro/IntroScreen.tsx';
import { AccountScreen } from './screens/plain/AccountScreen.tsx';
import { PlainScreen, titles } from './screens/plain/PlainScreen.tsx';
import { SignInScreen } from './screens/plain/SignInScreen.tsx';

for (const name of Object.keys(titles) as (keyof typeof titles)[])
  registerRoutes({ [name]: () => <PlainScreen name={name} /> });

registerRoutes({
  '/intro_screen': () => <IntroScreen />,
  '/AuthScreen': () => <SignInScreen />,
  '/HomeScreen': () => <HomeScreen />,
  '/BlockedUserScreen': () => <BlockedUserScreen />,
  '/ContactUsScreen': () => <ContactUsScreen />,
  '/AccountScreen': () => <AccountScreen />,
  '/account_screen': () => <AccountScreen />,
});
