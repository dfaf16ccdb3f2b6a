import { makeAutoObservable, observableRef } from 'mobx';
import { Attributes } from '#core/models/Attributes.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { Name } from '#core/models/Name.ts';
import { CampaignsRepo } from '#core/repositories/campaigns/CampaignsRepo.ts';
import { LocationRepo } from '#core/repositories/LocationRepo.ts';
import { PagedList } from '#core/widgets/lists/PagedList.ts';
import { DynamicButtonScreenProvider } from '#core/widgets/toggles/DynamicButtonScreenProvider.ts';
import { GeoPoint } from '#wire/values.ts';
import { openFilter } from '../home/openScreens.tsx';

/**
 * Special offers are advertisements with at least one of these attributes: featured by the advertiser, or published by
 * the platform itself.
 */
const offerAttributes = [
  ['campaign_type', 'special'],
  ['isQeshOffer', 'true'],
].map(
  ([parameterKey, value = '']) =>
    new Attributes({ parameterKey, isRequiredInSearch: false, values: [Name.ofText(value)] }),
);

/** Used instead of the user's location if they do not share it. */
const defaultLatLng = new GeoPoint(24.7253981, 46.2620082);

/** Special offers in the whole country. Offers near the user are moved up when the location is known. */
export class SpecialOffersScreenProvider {
  readonly tabs = new DynamicButtonScreenProvider();
  filter: Attributes[] = [];
  /** Replaced when the filter changes, so that a late response to the old filter is not shown. */
  pages = this.createList([]);
  /** Offers near the user. Inserted into the list at `index`, so that offers already shown do not move. */
  private nearby: { offers: Campaign[]; index: number } = { offers: [], index: 0 };
  #isOpen = false;

  constructor() {
    makeAutoObservable<this, 'nearby'>(
      this,
      { tabs: false, filter: observableRef, pages: observableRef, nearby: observableRef },
      { autoBind: true },
    );
  }

  start(): void {
    this.#isOpen = true;
    void this.addNearby();
  }

  dispose(): void {
    this.#isOpen = false;
  }

  /** Advertisements that the platform itself has published. */
  get qeshOffers(): Campaign[] {
    return this.showedCampaigns.filter(({ isQeshOffer }) => isQeshOffer);
  }

  /** Advertisements of users who have paid for featuring. These are all offers that are not the platform's own. */
  get specialOffers(): Campaign[] {
    return this.showedCampaigns.filter(({ isQeshOffer }) => !isQeshOffer);
  }

  async showFilterScreen(): Promise<void> {
    const filter = await openFilter();
    if (filter) this.applyFilter(filter);
  }

  /** Clears the filter and loads the offers again. */
  refresh(): void {
    this.applyFilter([]);
  }

  private get showedCampaigns(): Campaign[] {
    const { items } = this.pages;
    const { offers, index } = this.nearby;
    return [...items.slice(0, index), ...offers, ...items.slice(index)];
  }

  private applyFilter(filter: Attributes[]): void {
    this.filter = filter;
    this.nearby = { offers: [], index: 0 };
    this.pages = this.createList(filter);
  }

  private createList(filter: Attributes[]): PagedList<Campaign, number> {
    return new PagedList((pageNumber) =>
      CampaignsRepo.instance.getDynamicFilteredCampaigns(filter, { anyOf: offerAttributes, pageNumber }),
    );
  }

  /**
   * Adds the special offers near the user. If this fails, users still find these offers further down, because `pages`
   * contains all offers.
   */
  private async addNearby(): Promise<void> {
    const latLng = await findUserLocation().catch(() => undefined);
    if (!latLng || !this.#isOpen) return;
    const { pages } = this;
    const { items } = await CampaignsRepo.instance.getDynamicFilteredCampaigns(this.filter, {
      anyOf: offerAttributes,
      latLng,
    });
    if (this.pages === pages) this.addOffers(items);
  }

  private addOffers(offers: Campaign[]): void {
    this.nearby = { offers, index: this.pages.items.length };
  }
}

async function findUserLocation(): Promise<GeoPoint> {
  const permission = await LocationRepo.instance.requestLocationPermission();
  return permission === 'granted' ? LocationRepo.instance.getLocation({ isExact: false }) : defaultLatLng;
}
