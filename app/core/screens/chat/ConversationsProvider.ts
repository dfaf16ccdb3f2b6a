import { makeAutoObservable, runInAction } from 'mobx';
import { AuthService } from '../../data/AuthService.ts';
import type { Page } from '../../data/Page.ts';
import { mapSubscribable } from '../../data/subscribable.ts';
import { tr } from '../../localization/tr.ts';
import type { Conversation } from '../../models/Conversation.ts';
import { ConversationsRepo } from '../../repositories/ConversationsRepo.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { getConversationPeer } from '../../widgets/chat/ConversationItem.tsx';
import { LiveData } from '../../widgets/LiveData.ts';
import { PagedList } from '../../widgets/lists/PagedList.ts';
import { openConversation } from './openChat.ts';

/**
 * The chats of the signed-in user. The latest chats are updated live. Earlier chats are loaded when the user scrolls
 * down.
 */
export class ConversationsProvider {
  /** The chats that were loaded page by page. Later changes are stored separately, in `updatedChats`. */
  readonly loadedPages: LiveData<PagedList<Conversation>>;
  /** Chats received in live updates, by id. The list shows them in place of their older versions in `loadedPages`. */
  private readonly updatedChats = new Map<string, Conversation>();
  readonly #uid = AuthService.instance.signedInUid();
  #newestTime = 0;
  #unsubscribe = () => {};

  constructor() {
    const latest = ConversationsRepo.instance.getUserConversationsStream(this.#uid);
    this.loadedPages = new LiveData(mapSubscribable(latest, (page) => this.mergeLatestChats(page)));
    makeAutoObservable(this, { loadedPages: false }, { autoBind: true });
  }

  /** All loaded chats that the user has not deleted, latest first. */
  get conversations(): Conversation[] {
    const loaded = (this.loadedPages.value?.items ?? []).map((chat) => [`${chat.uid}`, chat] as const);
    return [...new Map([...loaded, ...this.updatedChats]).values()]
      .filter((chat) => !chat.isHiddenFor(this.#uid))
      .sort((one, other) => lastMessageTime(other) - lastMessageTime(one));
  }

  start(): void {
    this.loadedPages.start();
  }

  dispose(): void {
    this.loadedPages.dispose();
    this.#unsubscribe();
  }

  open(conversation: Conversation): void {
    this.subscribeTo(conversation);
    openConversation(conversation.uid ?? '', { conversationMember: getConversationPeer(conversation) });
  }

  /** Deletes a chat for this user after confirmation. The other user keeps the chat. */
  async deleteChat(conversation: Conversation): Promise<void> {
    const { instance: feedback } = FeedbackService;
    const question = { title: tr('chat_delete_question_message'), yes: tr('delete'), isDeletion: true };
    if (!(await feedback.confirm(question))) return;
    this.subscribeTo(conversation);
    await ConversationsRepo.instance
      .deleteConversation(`${conversation.uid}`)
      .catch((error) => feedback.showFailure(error));
  }

  /** Called with the latest chats whenever they change. Updates them in the list. */
  private mergeLatestChats({ items, next }: Page<Conversation>): PagedList<Conversation> {
    const { value: pages } = this.loadedPages;
    const [first, last] = [items[0], items.at(-1)];
    // An update contains only the latest chats. If all of them have new messages, other chats may have new messages
    // too, which are missing from the update. So discard the loaded chats, and load them again page by page.
    const hasGap = next !== undefined && last !== undefined && lastMessageTime(last) > this.#newestTime;
    if (first) this.#newestTime = lastMessageTime(first);
    if (pages && !hasGap) {
      for (const chat of items) this.updatedChats.set(`${chat.uid}`, chat);
      return pages;
    }
    this.updatedChats.clear();
    const loadPage = (next?: Page<Conversation>['next']) =>
      ConversationsRepo.instance.getUserConversationsPage(this.#uid, next);
    return new PagedList(loadPage, { items, next });
  }

  /** Subscribes to a chat that is being opened or deleted, because only the latest chats are updated automatically. */
  private subscribeTo({ uid = '' }: Conversation): void {
    this.#unsubscribe();
    this.#unsubscribe = ConversationsRepo.instance.getConversationStream(uid).subscribe((chat) => {
      runInAction(() => chat && this.updatedChats.set(uid, chat));
    });
  }
}

const lastMessageTime = ({ lastMessage }: Conversation) => lastMessage?.time?.toMillis() ?? 0;
