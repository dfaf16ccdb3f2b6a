import { makeAutoObservable, observableRef, reaction, runInAction, when } from 'mobx';
import { logFailure } from '#core/data/logFailure.ts';
import { tr } from '#core/localization/tr.ts';
import type { AppProviderUser } from '#core/models/AppProviderUser.ts';
import type { Service } from '#core/models/Service.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import type { SuggestedProvider } from '#core/models/SuggestedProvider.ts';
import { save, sayThatItFailed } from '#core/navigation/save.tsx';
import { returnToTab } from '#core/navigation/tabs.ts';
import { ProviderRepo } from '#core/repositories/ProviderRepo.ts';
import { ServiceOrdersRepo } from '#core/repositories/ServiceOrdersRepo.ts';
import { photographyCode, ServicesRepo, valuationCode } from '#core/repositories/ServicesRepo.ts';
import { SuggestedProviderRepo } from '#core/repositories/SuggestedProviderRepo.ts';
import { openChat } from '#core/screens/chat/openChat.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { LiveReading } from '#core/widgets/LiveReading.ts';
import { Reading } from '#core/widgets/Reading.ts';
import { ServiceError } from '#wire/documents.ts';
import { serviceOf } from '../serviceOf.ts';
import { kilometresBetween } from './kilometresBetween.ts';
import { applyChoice, type OffersChoice, type SortKey, sortedBy, sortKeyOf } from './offersFilter.ts';

/** For these services the first provider who accepts is taken without a question. */
const codesTakenAtOnce = [photographyCode, valuationCode];

/** What providers offer on one order, for the screens on which the person chooses one of them. */
export class NearestOfferScreenProvider {
  readonly ordered: Reading<{ order: ServiceOrder | undefined; services: Service[] }>;
  readonly offers: LiveReading<SuggestedProvider[]>;
  /** The filter as it was last applied to the list. */
  choice: OffersChoice | undefined;
  private sortKey: SortKey | undefined;
  private providers: ReadonlyMap<string, AppProviderUser> = new Map();
  private readonly askedFor = new Set<string>();
  /** Whose card shows: it stays under the finger while its offer stands. */
  private shownUid: string | undefined;
  #forget: (() => void)[] = [];
  #atHand: ServiceOrder | undefined;

  constructor(
    readonly orderId: string,
    atHand?: ServiceOrder,
  ) {
    this.#atHand = atHand;
    this.ordered = new Reading(this.readOrder.bind(this));
    this.offers = new LiveReading(SuggestedProviderRepo.instance.listenToSuggestedProvidersInOrder(orderId));
    makeAutoObservable<this, 'providers'>(
      this,
      { orderId: false, ordered: false, offers: false, providers: observableRef },
      { autoBind: true },
    );
  }

  start(): void {
    void this.ordered.start();
    this.offers.start();
    this.#forget = [
      reaction(() => this.acceptedOffers, this.readProviders),
      reaction(
        () => this.nearestOffer?.uid,
        (uid) => this.show(uid),
      ),
      when(
        () => this.isTakenAtOnce && this.nearestOffer !== undefined,
        () => this.clickAction(`${this.nearestOffer?.uid}`),
      ),
    ];
  }

  comeBack(): void {
    void this.ordered.comeBack();
  }

  dispose(): void {
    this.offers.dispose();
    for (const end of this.#forget) end();
  }

  get serviceOrder(): ServiceOrder | undefined {
    return this.ordered.value?.order;
  }

  get isMissing(): boolean {
    return this.ordered.state === 'done' && !this.serviceOrder;
  }

  /** As it was read: whoever cancels the order here changes the record as well. */
  get isDraft(): boolean {
    return this.serviceOrder?.orderStatus === 'draft';
  }

  get serviceName(): string | undefined {
    const code = this.serviceOrder?.serviceCode;
    return code ? serviceOf(code, this.ordered.value?.services).name : undefined;
  }

  get acceptedOffers(): SuggestedProvider[] | undefined {
    return this.offers.value?.filter(({ offerStatus }) => offerStatus === 'accept');
  }

  /** Whoever has accepted, with price and distance. Who cannot be read is left out. */
  get offerProviders(): AppProviderUser[] {
    const place = this.serviceOrder?.locationPoint;
    return (this.acceptedOffers ?? []).flatMap(({ uid, price }) => {
      const provider = this.providers.get(`${uid}`);
      const location = provider?.providerLocation;
      const distance = place && location && kilometresBetween(place, location);
      return provider ? [provider.copy({ offerPrice: price, distance })] : [];
    });
  }

  /** Nothing can be said of the offers yet. */
  get isLoading(): boolean {
    return this.offerProviders.length === 0 && this.askedFor.size > this.providers.size;
  }

  get nearestOffer(): AppProviderUser | undefined {
    return this.offerProviders.find(({ uid }) => uid === this.shownUid) ?? this.offerProviders[0];
  }

  get isFilterApplied(): boolean {
    return this.choice !== undefined;
  }

  /** What the list shows. */
  get filteredProviders(): AppProviderUser[] {
    const sorted = sortedBy(this.sortKey, this.offerProviders);
    return this.choice ? applyChoice(this.choice, sorted) : sorted;
  }

  applyFilter(choice: OffersChoice): void {
    this.choice = choice;
    this.sortKey = sortKeyOf(choice) ?? this.sortKey;
  }

  /** The list keeps its order. */
  clearChoices(): void {
    this.choice = undefined;
  }

  /** When the list closes. */
  forgetFilter(): void {
    this.choice = undefined;
    this.sortKey = undefined;
  }

  /** Asks before the offer is accepted. */
  async updateOtherProviders(uid: string): Promise<void> {
    const isSure = await FeedbackService.instance.ask({
      header: <Icon name="check" color="action" />,
      title: tr('offer_approved'),
      titleColor: 'action',
      desc: tr('offer_approved_msg'),
    });
    if (isSure) await this.clickAction(uid);
  }

  /** Accepts the offer, and leads on to the chat with its provider. */
  async clickAction(uid: string): Promise<void> {
    await save(() => ServiceOrdersRepo.instance.acceptOffer(this.orderId, uid), {
      saved: () => {
        returnToTab('/OrderScreen');
        void openChat(uid, { orderId: this.orderId });
      },
      failed: (error) =>
        error instanceof ServiceError && error.code === 'refused' ? sayThatProviderIsGone() : sayThatItFailed(error),
    });
  }

  private async readOrder() {
    const atHand = this.#atHand;
    this.#atHand = undefined;
    const [order, services] = await Promise.all([
      atHand ?? ServiceOrdersRepo.instance.getOrder(this.orderId),
      this.ordered.value?.services ?? ServicesRepo.instance.getAllServices(),
    ]);
    return { order, services };
  }

  private get isTakenAtOnce(): boolean {
    return this.isDraft && codesTakenAtOnce.includes(`${this.serviceOrder?.serviceCode}`);
  }

  private show(uid: string | undefined): void {
    this.shownUid = uid;
  }

  /** Each is read once. One who could not be read is tried again with the next offer. */
  private async readProviders(): Promise<void> {
    const unread = (this.acceptedOffers ?? []).flatMap(({ uid }) => (uid && !this.askedFor.has(uid) ? [uid] : []));
    for (const uid of unread) this.askedFor.add(uid);
    const read = await Promise.all(unread.map(readProvider));
    runInAction(() => {
      const known = new Map(this.providers);
      unread.forEach((uid, n) => {
        const provider = read[n];
        if (provider) known.set(uid, provider);
        else this.askedFor.delete(uid);
      });
      this.providers = known;
    });
  }
}

function readProvider(uid: string): Promise<AppProviderUser | undefined> {
  return ProviderRepo.instance.getAppProviderUser(uid).catch((error) => {
    logFailure(`users/${uid}`, error);
    return undefined;
  });
}

const sayThatProviderIsGone = () =>
  FeedbackService.instance.tell({
    kind: 'failure',
    title: tr('provider_stepped_back'),
    desc: tr('provider_stepped_back_msg'),
  });
