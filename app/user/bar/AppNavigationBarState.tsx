import { makeAutoObservable, observableRef } from 'mobx';
import { AppCache } from '#core/data/AppCache.ts';
import { tr } from '#core/localization/tr.ts';
import type { Service } from '#core/models/Service.ts';
import { navigateNamed, showMustLoggedDialog } from '#core/navigation/navigation.ts';
import { openTab, type Screens, tabRoutes } from '#core/navigation/tabs.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { openOrderLocation, openOrderRoad } from '../screens/orders/openOrder.ts';
import { OfferedServices } from './OfferedServices.ts';
import { serviceTap } from './serviceTap.ts';

/** One bar: those of covered screens live on, each with a menu of its own. */
export class AppNavigationBarState {
  menuShown = false;
  /** The row of the menu whose description is unfolded. */
  expandedServiceIndex: number | undefined;
  /** The rows that the tutorial points at. */
  addCampaignRow: HTMLElement | null = null;
  firstServiceRow: HTMLElement | null = null;

  constructor(readonly screen: Screens) {
    makeAutoObservable(
      this,
      { screen: false, addCampaignRow: observableRef, firstServiceRow: observableRef },
      { autoBind: true },
    );
  }

  start(): void {
    void OfferedServices.instance.refresh();
  }

  setAddCampaignRow(row: HTMLElement | null): void {
    this.addCampaignRow = row;
  }

  setFirstServiceRow(row: HTMLElement | null): void {
    this.firstServiceRow = row;
  }

  get tabRoute(): string {
    return tabRoutes[this.screen];
  }

  /** Such a person sells through the platform's own offers, and orders nothing. */
  get isOffersAccount(): boolean {
    return SettingsProvider.instance.appUser?.qeshOffers !== undefined;
  }

  changeShowDialogState(): void {
    this.menuShown = !this.menuShown;
    // They could not be read when the bar came.
    if (this.menuShown && !OfferedServices.instance.services) void OfferedServices.instance.refresh();
  }

  openMenu(): void {
    this.menuShown = true;
  }

  closeMenu(): void {
    this.menuShown = false;
  }

  unfold(index: number): void {
    this.expandedServiceIndex = this.expandedServiceIndex === index ? undefined : index;
  }

  tapTab(tab: Screens): void {
    if (tab === 'my_orders' && this.isOffersAccount) return;
    this.closeMenu();
    openTab(tab);
  }

  addCampaign(): void {
    this.closeAndFold();
    navigateNamed('/NewCampaignTermsScreen', { previousPage: this.tabRoute });
  }

  orderService(service: Service): void {
    const { appUser } = SettingsProvider.instance;
    const tap = serviceTap(service, appUser, OfferedServices.instance.maxNumOrders);
    if (tap.leadsTo === 'signIn') {
      showMustLoggedDialog();
      return;
    }
    this.closeAndFold();
    if (tap.leadsTo === 'screen') openOrderRoad(tap.name, { parentService: service, previousPage: this.tabRoute });
    else if (tap.leadsTo === 'limit') sayThatThereAreTooMany();
    else if (tap.leadsTo === 'location') {
      // The first screens of the other roads remember it themselves.
      AppCache.instance.cacheObject('previous_page', this.tabRoute);
      openOrderLocation(tap.order);
    }
  }

  private closeAndFold(): void {
    this.expandedServiceIndex = undefined;
    this.menuShown = false;
  }
}

const sayThatThereAreTooMany = () =>
  FeedbackService.instance.tell({
    header: <Icon name="states/sad" color="action" />,
    title: tr("can't_create_order"),
    titleColor: 'action',
    desc: tr("can't_create_order_msg"),
  });
