// The account tab, with links to the user's own data and to information about the platform.

import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { TextKey } from '#core/localization/texts/keys.ts';
import { tr } from '#core/localization/tr.ts';
import { hasVerifiedBadge } from '#core/models/AppUser.ts';
import { navigateNamed, navigateTo, showMustLoggedDialog } from '#core/navigation/navigation.ts';
import { CommonQuestionsScreen, ServicesDirectoryScreen } from '#core/screens/information/fixedPages.tsx';
import { WhoWeAreScreen } from '#core/screens/information/WhoWeAreScreen.tsx';
import { MyEditableCardsScreen } from '#core/screens/payment/paymentScreens.tsx';
import { checkUserLoggedIn, SettingsProvider } from '#core/services/SettingsProvider.ts';
import logo from '#core/theme/art/logo/logo.svg';
import { BackgroundScreen } from '#core/widgets/frames/BackgroundScreen.tsx';
import { SettingsItem } from '#core/widgets/frames/SettingsItem.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import type { IconName } from '#core/widgets/icons/icons.ts';
import { Logo } from '#core/widgets/Logo.tsx';
import { ProfileBlocItem } from '#core/widgets/profile/ProfileBlocItem.tsx';
import { ProfileIconImage } from '#core/widgets/profile/ProfileIconImage.tsx';
import { ProfileIconItem } from '#core/widgets/profile/ProfileIconItem.tsx';
import { ProfileTopItem } from '#core/widgets/profile/ProfileTopItem.tsx';
import { VisuallyHiddenHeading } from '#core/widgets/VisuallyHiddenHeading.tsx';
import { AppNavigationBar } from '../../bar/AppNavigationBar.tsx';
import { openSignIn } from '../auth/openSignIn.ts';
import { FinancialMovementScreen } from '../financialMovement/lazyFinancialMovementScreen.tsx';
import { openProviderApp } from '../openProviderApp.ts';
import styles from './AccountScreen.module.css';
import { MyFavouritesScreen, MyInfoScreen, PaidAdsScreen, RatingsScreen, SettingsScreen } from './lazyScreens.tsx';

type MenuLink = [label: TextKey, icon: IconName, open: () => unknown];

/** Wraps an action so that guests are asked to sign in first. */
const afterSignIn = (open: () => unknown) => () => (checkUserLoggedIn() ? open() : showMustLoggedDialog(open));

const openAfterSignIn = (page: ReactNode) => () => navigateTo(page, { mustLogged: true });

const userLinks: MenuLink[] = [
  ['my_ads', 'account/ads', () => navigateNamed('/MyCampaignsScreen')],
  ['favourite', 'account/favourites', openAfterSignIn(<MyFavouritesScreen />)],
  ['rates', 'account/rating', openAfterSignIn(<RatingsScreen />)],
  ['account_my_information', 'account/user', openAfterSignIn(<MyInfoScreen />)],
  ['account_my_cards', 'account/cards', openAfterSignIn(<MyEditableCardsScreen />)],
  ['account_financial_move', 'account/money', openAfterSignIn(<FinancialMovementScreen />)],
  ['my_clients', 'account/clients', () => navigateNamed('/FollowersScreen')],
];

const detailsLinks: MenuLink[] = [
  ['advertising_prices', 'account/fees', afterSignIn(() => navigateNamed('/AdsPricesScreen'))],
  ['Paid ads', 'account/paid-ads', openAfterSignIn(<PaidAdsScreen />)],
  ['kpf_blog', 'account/blog', () => navigateNamed('/QeshBlogScreen')],
  ['account_settings', 'account/settings', () => navigateTo(<SettingsScreen />)],
];

const aboutLinks: MenuLink[] = [
  ['services_directory', 'account/services', () => navigateTo(<ServicesDirectoryScreen />)],
  ['join_as_prov', 'account/join-provider', openProviderApp],
  ['account_common_questions', 'account/questions', () => navigateTo(<CommonQuestionsScreen />)],
  ['account_connect_us', 'account/help', () => navigateNamed('/ContactUsScreen')],
  ['account_who_are', 'account/about', () => navigateTo(<WhoWeAreScreen />)],
];

export const AccountScreen = observer(function AccountScreen() {
  const { appUser } = SettingsProvider.instance;
  const header = (
    <div className={styles.header}>
      <ProfileTopItem
        isLoggedIn={appUser !== undefined}
        isVerified={appUser !== undefined && hasVerifiedBadge(appUser)}
        name={appUser?.fullName ?? ''}
        phone={appUser?.phoneNumber ?? ''}
        imageUrl={appUser?.userProfileImage}
        onLoginTap={openSignIn}
      />
      <img src={logo} alt="" />
      <VisuallyHiddenHeading>{tr('app_nav_account')}</VisuallyHiddenHeading>
    </div>
  );
  return (
    <BackgroundScreen
      imageHeight={120}
      imageOverlap={40}
      header={header}
      footer={<AppNavigationBar screen="account" />}
    >
      <div className={styles.page}>
        {appUser && <MenuLinks title="account_information" links={userLinks} />}
        <MenuLinks title="account_details" links={detailsLinks} />
        <ProfileBlocItem blocTitle={tr('account_about_kpf')}>
          <div className={styles.rows}>
            {aboutLinks.map(([label, icon, open]) => (
              <SettingsItem
                key={label}
                leading={<ProfileIconImage icon={icon} />}
                title={tr(label)}
                trailing={<Icon name="chevron-right" size={12} color="hint" directional />}
                onTap={open}
              />
            ))}
          </div>
        </ProfileBlocItem>
        <Logo />
      </div>
    </BackgroundScreen>
  );
});

const MenuLinks = observer(function MenuLinks({ title, links }: { title: TextKey; links: MenuLink[] }) {
  return (
    <ProfileBlocItem blocTitle={tr(title)}>
      <div className={styles.links}>
        {links.map(([label, icon, open]) => (
          <ProfileIconItem key={label} icon={icon} label={tr(label)} onTap={open} />
        ))}
      </div>
    </ProfileBlocItem>
  );
});
