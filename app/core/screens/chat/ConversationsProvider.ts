import { makeAutoObservable, runInAction } from 'mobx';
import { AuthService } from '../../data/AuthService.ts';
import { mapLive } from '../../data/live.ts';
import type { Page } from '../../data/Page.ts';
import { tr } from '../../localization/tr.ts';
import type { Conversation } from '../../models/Conversation.ts';
import { ConversationsRepo } from '../../repositories/ConversationsRepo.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { getConversationPeer } from '../../widgets/chat/ConversationItem.tsx';
import { LiveReading } from '../../widgets/LiveReading.ts';
import { PagedList } from '../../widgets/lists/PagedList.ts';
import { openConversation } from './openChat.ts';

/**
 * The chats of the signed-in user. The latest ones are live, and earlier ones are loaded when the user scrolls down.
 */
export class ConversationsProvider {
  /** Chats in pages. The first page has the latest chats at the time it was loaded. */
  readonly reading: LiveReading<PagedList<Conversation>>;
  /** Newer versions of chats that changed after their page was loaded, by id. */
  private readonly told = new Map<string, Conversation>();
  readonly #uid = AuthService.instance.signedInUid();
  #newest = 0;
  #unfollow = () => {};

  constructor() {
    const latest = ConversationsRepo.instance.getUserConversationsStream(this.#uid);
    this.reading = new LiveReading(mapLive(latest, (page) => this.take(page)));
    makeAutoObservable(this, { reading: false }, { autoBind: true });
  }

  /** All loaded chats that the user has not deleted, latest first. */
  get conversations(): Conversation[] {
    const read = (this.reading.value?.items ?? []).map((chat) => [`${chat.uid}`, chat] as const);
    return [...new Map([...read, ...this.told]).values()]
      .filter((chat) => !chat.isHiddenFor(this.#uid))
      .sort((one, other) => lastWord(other) - lastWord(one));
  }

  start(): void {
    this.reading.start();
  }

  dispose(): void {
    this.reading.dispose();
    this.#unfollow();
  }

  open(conversation: Conversation): void {
    this.follow(conversation);
    openConversation(conversation.uid ?? '', { conversationMember: getConversationPeer(conversation) });
  }

  /** Deletes a chat after confirmation. The other member keeps it. */
  async deleteChat(conversation: Conversation): Promise<void> {
    const { instance: feedback } = FeedbackService;
    const question = { title: tr('chat_delete_question_message'), yes: tr('delete'), isDeletion: true };
    if (!(await feedback.ask(question))) return;
    this.follow(conversation);
    await ConversationsRepo.instance
      .deleteConversation(`${conversation.uid}`)
      .catch((error) => feedback.showFailure(error));
  }

  /** Adds an update of the latest chats to the list. Chats that are no longer among the latest stay in the list. */
  private take({ items, next }: Page<Conversation>): PagedList<Conversation> {
    const { value: pages } = this.reading;
    const [first, last] = [items[0], items.at(-1)];
    // If all of them are newer than the known chats, others may be missing in between. Start the list again from here.
    const hasGap = next !== undefined && last !== undefined && lastWord(last) > this.#newest;
    if (first) this.#newest = lastWord(first);
    if (pages && !hasGap) {
      for (const chat of items) this.told.set(`${chat.uid}`, chat);
      return pages;
    }
    this.told.clear();
    const read = (next?: Page<Conversation>['next']) =>
      ConversationsRepo.instance.getUserConversationsPage(this.#uid, next);
    return new PagedList(read, { items, next });
  }

  /** Subscribes to a chat that the user opens or deletes, because earlier chats are not live otherwise. */
  private follow({ uid = '' }: Conversation): void {
    this.#unfollow();
    this.#unfollow = ConversationsRepo.instance.getConversationStream(uid).listen((chat) => {
      runInAction(() => chat && this.told.set(uid, chat));
    });
  }
}

const lastWord = ({ lastMessage }: Conversation) => lastMessage?.time?.toMillis() ?? 0;
