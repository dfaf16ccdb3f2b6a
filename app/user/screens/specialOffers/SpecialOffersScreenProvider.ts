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

/** Featured by its advertiser, or one of the platform's own. */
const offerAttributes = [
  ['campaign_type', 'special'],
  ['isQeshOffer', 'true'],
].map(
  ([parameterKey, value = '']) =>
    new Attributes({ parameterKey, isRequiredInSearch: false, values: [Name.ofText(value)] }),
);

/** Of those who do not tell where they are. */
const defaultLatLng = new GeoPoint(24.7253981, 46.2620082);

/** The offers of the whole country, and first of all those around the person. */
export class SpecialOffersScreenProvider {
  readonly tabs = new DynamicButtonScreenProvider();
  filter: Attributes[] = [];
  /** Each filter has its own, so a late answer to an earlier one comes to a list that nobody shows any more. */
  pages = this.find([]);
  /** What was found around the person, and how many others showed by then. */
  private nearby: { offers: Campaign[]; place: number } = { offers: [], place: 0 };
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

  /** The platform's own. */
  get qeshOffers(): Campaign[] {
    return this.showedCampaigns.filter(({ isQeshOffer }) => isQeshOffer);
  }

  /** Those that their advertisers have featured. */
  get specialOffers(): Campaign[] {
    return this.showedCampaigns.filter(({ isQeshOffer }) => !isQeshOffer);
  }

  async showFilterScreen(): Promise<void> {
    const filter = await openFilter();
    if (filter) this.ask(filter);
  }

  /** Reads anew, without a filter. */
  refresh(): void {
    this.ask([]);
  }

  private get showedCampaigns(): Campaign[] {
    const { items } = this.pages;
    const { offers, place } = this.nearby;
    return [...items.slice(0, place), ...offers, ...items.slice(place)];
  }

  private ask(filter: Attributes[]): void {
    this.filter = filter;
    this.nearby = { offers: [], place: 0 };
    this.pages = this.find(filter);
  }

  private find(filter: Attributes[]): PagedList<Campaign, number> {
    return new PagedList((pageNumber) =>
      CampaignsRepo.instance.getDynamicFilteredCampaigns(filter, { anyOf: offerAttributes, pageNumber }),
    );
  }

  /** Once the person's place is known. Without it, and when the search fails, nothing is missing from the list. */
  private async addNearby(): Promise<void> {
    const latLng = await findPlace().catch(() => undefined);
    if (!latLng || !this.#isOpen) return;
    const { pages } = this;
    const { items } = await CampaignsRepo.instance.getDynamicFilteredCampaigns(this.filter, {
      anyOf: offerAttributes,
      latLng,
    });
    if (this.pages === pages) this.addOffers(items);
  }

  private addOffers(offers: Campaign[]): void {
    this.nearby = { offers, place: this.pages.items.length };
  }
}

async function findPlace(): Promise<GeoPoint> {
  const permission = await LocationRepo.instance.requestLocationPermission();
  return permission === 'granted' ? LocationRepo.instance.getLocation({ isExact: false }) : defaultLatLng;
}
