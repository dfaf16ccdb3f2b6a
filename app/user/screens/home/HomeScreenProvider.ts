import { autorun, makeAutoObservable, observableRef, reaction, runInAction } from 'mobx';
import type { Page } from '#core/data/Page.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import type { District } from '#core/models/District.ts';
import type { Entry } from '#core/navigation/Entry.ts';
import { MapRepo } from '#core/repositories/MapRepo.ts';
import { ConnectivityService } from '#core/services/ConnectivityService.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { LocationService } from '#core/services/LocationService.ts';
import type { MapMarker } from '#core/widgets/map/mapTypes.ts';
import { reportCrash } from '#platform/crashReports.ts';
import { visibility } from '#platform/visibility.ts';
import type { GeoPoint } from '#wire/values.ts';
import { AreaDrawing } from './AreaDrawing.ts';
import type { DistrictPage } from './district/DistrictRatesPricesScreenProvider.ts';
import { HomeAds } from './HomeAds.ts';
import { HomeCamera } from './HomeCamera.ts';
import { HomeControls } from './HomeControls.ts';
import { countCampaigns, findCampaigns, type HomeQuery, isSearch } from './HomeQuery.ts';
import { openDistrict, openList } from './openScreens.tsx';
import { RegionsView } from './RegionsView.ts';
import { Selection } from './Selection.ts';
import { StartPosition } from './StartPosition.ts';
import { startsLoad, type View } from './startsLoad.ts';
import { TextSearch } from './TextSearch.ts';

/** The home map: what it looks for, what it shows, and when it loads. The objects that it holds each do one thing of it. */
export class HomeScreenProvider {
  readonly camera = new HomeCamera();
  readonly selection = new Selection(this);
  readonly startPosition = new StartPosition(this.camera);
  readonly drawing = new AreaDrawing(this.camera);
  readonly regions = new RegionsView(this.camera, () => this.endSearch());
  readonly ads = new HomeAds();
  readonly controls = new HomeControls(this);
  readonly textSearch = new TextSearch(this);

  query: HomeQuery;
  /** Absent while none are known for the query. */
  campaigns: Campaign[] | undefined;
  totalCampaignsCount = 0;
  /** The last load has. What was there before stays. */
  hasFailed = false;
  currentDistrict: District | undefined;
  isLoadingDistrict = true;
  /** What was found by its words, or as the only hit of a search, stays on the map, wherever that is moved. */
  loadLocked = false;
  /** The phone looks for its position, which can take some seconds. */
  isFindingUser = false;

  private isPageVisible = visibility.isVisible;
  private refreshes = 0;
  private loaded: View | undefined;
  #latestLoad = 0;
  private isAwaitingCampaigns = false;
  #areaPolygon: GeoPoint[] = [];
  #nextPage: number | undefined;
  /** The map has flown to its hits. */
  #shownQuery: HomeQuery | undefined;
  #endings: (() => void)[] = [];
  readonly #screen: Pick<Entry, 'isCovered'>;

  constructor(screen: Pick<Entry, 'isCovered'>, query: HomeQuery = {}) {
    this.#screen = screen;
    this.query = query;
    makeAutoObservable<HomeScreenProvider, 'loaded'>(
      this,
      {
        camera: false,
        selection: false,
        startPosition: false,
        drawing: false,
        regions: false,
        ads: false,
        controls: false,
        textSearch: false,
        query: observableRef,
        campaigns: observableRef,
        currentDistrict: observableRef,
        loaded: observableRef,
      },
      { autoBind: true },
    );
  }

  start(): void {
    this.#endings = [
      visibility.watch(this.setPageVisible),
      reaction(
        () => this.isInFront,
        (isInFront) => isInFront && this.resume(),
      ),
      reaction(
        () => this.selection.selectedCampaign?.locationPoint,
        (place) => place && void this.camera.makeRoomForCard(place),
      ),
      reaction(
        () => this.camera.isMoving,
        (isMoving) => isMoving && this.dropLoad(),
      ),
      reaction(
        () => ConnectivityService.instance.isConnected,
        (isConnected) => isConnected && this.hasFailed && this.refresh(),
      ),
      // Causes that come together make one load.
      autorun(() => this.isLoadDue && runInAction(() => void this.load()), { delay: 1 }),
    ];
    void this.camera.start();
    void this.startPosition.start(() => this.isInFront);
    void this.controls.loadCategories();
  }

  dispose(): void {
    this.#latestLoad++;
    for (const end of this.#endings) end();
    this.startPosition.dispose();
  }

  /** No other screen covers the map, and the person sees the page. */
  get isInFront(): boolean {
    return !this.#screen.isCovered && this.isPageVisible;
  }

  get isLoadingCampaigns(): boolean {
    return !this.campaigns || this.isAwaitingCampaigns || this.isLoadDue || this.textSearch.isFindingPlace;
  }

  get canGoToList(): boolean {
    return !(this.isLoadingCampaigns || this.hasFailed) || !this.camera.currentCameraPosition;
  }

  get markers(): readonly MapMarker[] {
    if (this.regions.isRegionsView) return this.regions.regionMarkers;
    return [...this.selection.markers, ...this.ads.markers];
  }

  /** Something else is looked for. The search field shows that, and not its former words. */
  ask(query: HomeQuery): void {
    this.textSearch.updateSearchText(query.text ?? '');
    this.begin(query);
  }

  private begin(query: HomeQuery): void {
    this.textSearch.stopFindingPlace();
    this.selection.end();
    this.regions.leave();
    this.loadLocked = false;
    this.query = query;
    this.campaigns = undefined;
  }

  /** Before the map flies elsewhere: only the filter goes along. */
  leaveArea(): void {
    this.selection.end();
    this.regions.leave();
    this.drawing.clearDrawing();
    this.loadLocked = false;
    this.query = { campaignFilter: this.query.campaignFilter };
  }

  /** All that is there shows again, of what the filter lets through. */
  private endSearch(): void {
    this.textSearch.updateSearchText('');
    this.leaveArea();
  }

  searchFor(text: string | undefined): void {
    if (text === this.query.text) return;
    this.begin({ campaignFilter: this.query.campaignFilter, text });
  }

  async showUserLocation(): Promise<void> {
    this.isFindingUser = true;
    const position = await LocationService.instance.askForPosition();
    runInAction(() => {
      this.isFindingUser = false;
      if (!position) return;
      this.textSearch.stopFindingPlace();
      this.selection.end();
      this.regions.leave();
      this.drawing.clearDrawing();
      void this.startPosition.showUserLocation(position);
    });
  }

  async showRegions(): Promise<void> {
    this.textSearch.stopFindingPlace();
    this.selection.end();
    if (this.regions.isRegionsView) {
      this.regions.leave();
      this.refresh();
    } else {
      this.drawing.clearDrawing();
      await this.regions.enter();
    }
  }

  refresh(): void {
    this.refreshes++;
    void this.controls.loadCategories();
  }

  /** What the map shows. A phone that cannot draw the map has the list all the same. */
  async goToList(): Promise<void> {
    const { campaigns: items, totalCampaignsCount: total, query } = this;
    const { categories } = this.controls;
    if (!this.canGoToList) return;
    const chosen = await openList(
      items && { items, total, next: this.#nextPage, query, areaPolygon: this.#areaPolygon, categories },
    );
    if (chosen) this.ask(chosen);
  }

  districtRatesPricesTapped(page: DistrictPage): void {
    if (this.currentDistrict) openDistrict(this.currentDistrict, page);
  }

  private async load(): Promise<void> {
    const load = ++this.#latestLoad;
    const isPresent = () => load === this.#latestLoad;
    // Whoever draws an area asks what lies in it.
    if (this.drawing.closedArea && this.query.text !== undefined) {
      this.textSearch.updateSearchText('');
      this.query = { campaignFilter: this.query.campaignFilter };
    }
    this.loaded = this.view;
    this.isAwaitingCampaigns = true;
    this.hasFailed = false;
    this.isLoadingDistrict = true;
    const { query } = this;
    const { closedArea } = this.drawing;
    try {
      const areaPolygon = closedArea ?? (await this.camera.visibleCorners());
      const extent = { areaPolygon, isDrawn: closedArea !== undefined };
      // The hits of a search can lie elsewhere, and the map goes there first.
      if (!isSearch(query)) void this.lookAround(isPresent);
      const [page, total] = await Promise.all([findCampaigns(query, extent), countCampaigns(query, extent)]);
      if (!isPresent()) return;
      if (page.hasFailed) return this.sayThatItFailed();
      if (query.text && page.items.length === 0) return this.sayThatNothingFits();
      this.show(page, total || page.total || page.items.length, areaPolygon);
      if (isSearch(query)) await this.flyToHits(page.items);
    } catch (error) {
      reportCrash(error);
      if (isPresent()) this.sayThatItFailed();
    }
    if (isSearch(query) && isPresent()) await this.lookAround(isPresent);
  }

  /** Whoever moves on has no use any more for what was around. */
  private dropLoad(): void {
    if (!this.isAwaitingCampaigns || this.drawing.closedArea || isSearch(this.query) || !this.loaded) return;
    this.#latestLoad++;
    this.isAwaitingCampaigns = false;
    this.loaded = { ...this.loaded, camera: undefined };
  }

  private sayThatItFailed(): void {
    this.isAwaitingCampaigns = false;
    this.hasFailed = true;
    this.campaigns ??= [];
  }

  /** And goes on to show what is around. */
  private sayThatNothingFits(): void {
    FeedbackService.instance.showErrorRawSnackBar({ title: 'no_ad_with_these_words', color: 'title' });
    this.searchFor(undefined);
  }

  private show({ items, next }: Page<Campaign, number>, total: number, areaPolygon: GeoPoint[]): void {
    this.isAwaitingCampaigns = false;
    this.campaigns = items;
    this.totalCampaignsCount = total;
    this.#nextPage = next;
    this.#areaPolygon = areaPolygon;
  }

  /** Finds the district under the camera, and the advertisements of businesses there. */
  private async lookAround(isPresent: () => boolean): Promise<void> {
    const { target, zoom } = await this.camera.controller.camera();
    this.ads.load(target, zoom);
    const district = await MapRepo.instance.getDistrictFromLatLng(target);
    runInAction(() => {
      if (!isPresent()) return;
      this.currentDistrict = district?.isNamed ? district : undefined;
      this.isLoadingDistrict = false;
    });
  }

  /** Brings into view what was found by its words, or the only hit of a search, and keeps it there. */
  private async flyToHits(campaigns: Campaign[]): Promise<void> {
    const { query } = this;
    if (query.campaignSearch && campaigns.length !== 1) return;
    this.loadLocked = true;
    // Whoever comes back finds the map as it was.
    if (query === this.#shownQuery) return;
    this.#shownQuery = query;
    await this.camera.showPlaces(campaigns.flatMap(({ locationPoint }) => locationPoint ?? []));
    runInAction(() => {
      if (this.loaded) this.loaded = { ...this.loaded, camera: this.camera.currentCameraPosition };
    });
  }

  private get isLoadDue(): boolean {
    return startsLoad(this.view, this.loaded, {
      isAway: !this.isInFront || !this.startPosition.isSettled,
      isMoving: this.camera.isMoving || this.textSearch.isFindingPlace,
      isRegionsView: this.regions.isRegionsView,
      isDrawing: this.drawing.state !== 'off',
      hasSelectedMarker: this.selection.selectedCampaign !== undefined,
      loadLocked: this.loadLocked,
    });
  }

  private get view(): View {
    const { query, refreshes } = this;
    return { query, refreshes, closedArea: this.drawing.closedArea, camera: this.camera.currentCameraPosition };
  }

  private setPageVisible(isVisible: boolean): void {
    this.isPageVisible = isVisible;
  }

  private resume(): void {
    this.selection.end();
    this.ads.dismissSponsoredAdsDialog();
    this.loadLocked = false;
    this.refresh();
  }
}
