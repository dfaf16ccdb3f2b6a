import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';
import { Timestamp } from '#wire/values.ts';
import type { ChatMessage } from '../../models/ChatMessage.ts';
import { reuseUnchanged } from '../../models/record.ts';
import { MessagesRepo } from '../../repositories/MessagesRepo.ts';

const firstPageSize = 50;
/** Live updates cover at least the past 24 hours. If the sender's clock is slow, even a new message has an old time. */
const minLivePeriodMs = 24 * 3_600_000;

/**
 * The loaded messages of a chat, updated live. The list loads another page whenever the user scrolls up. Each page has
 * twice as many messages as the one before.
 */
export class MessageHistory {
  /** Newest first. Live updates keep the objects of unchanged messages, so that these are not rendered again. */
  messages: ChatMessage[] = [];
  loadedPageCount = 0;
  hasMore = true;
  hasFailed = false;
  private isLoading = false;
  readonly #conversationId: string;
  #isDisposed = false;
  #unsubscribe = () => {};

  constructor(conversationId: string) {
    this.#conversationId = conversationId;
    makeAutoObservable(this, { messages: observableRef }, { autoBind: true });
  }

  /** Whether the message is one of the latest, which are visible when the chat opens. */
  isRecent(message: ChatMessage): boolean {
    return this.messages.slice(0, firstPageSize).includes(message);
  }

  async loadMore(): Promise<void> {
    if (this.isLoading || !this.hasMore) return;
    this.isLoading = true;
    this.hasFailed = false;
    try {
      const { items, next } = await MessagesRepo.instance.getConversationMessagesPage(this.#conversationId, {
        limit: firstPageSize * 2 ** this.loadedPageCount,
        before: this.messages.at(-1),
      });
      if (this.#isDisposed) return;
      runInAction(() => {
        this.messages = [...this.messages, ...items];
        this.loadedPageCount += 1;
        this.hasMore = next !== undefined;
      });
      this.subscribe();
    } catch (error) {
      reportCrash(error);
      runInAction(() => {
        this.hasFailed = true;
      });
    }
    runInAction(() => {
      this.isLoading = false;
    });
  }

  dispose(): void {
    this.#isDisposed = true;
    this.#unsubscribe();
  }

  /**
   * Subscribes to the loaded messages and all newer ones. If the whole history is loaded, the subscription has no start
   * time, so that it also receives new messages with a wrong date in the past.
   *
   * The previous subscription stays active until the new one has delivered its first result.
   */
  private subscribe(): void {
    const unsubscribePrevious = this.#unsubscribe;
    const oldest = this.hasMore ? this.messages.at(-1)?.time?.toMillis() : undefined;
    const since = oldest && Math.min(oldest, Date.now() - minLivePeriodMs);
    const unsubscribe = MessagesRepo.instance
      .getConversationMessagesStream(this.#conversationId, since ? Timestamp.fromMillis(since) : undefined)
      .subscribe((messages) => {
        unsubscribePrevious();
        this.updateMessages(messages, since);
      });
    this.#unsubscribe = () => {
      unsubscribePrevious();
      unsubscribe();
    };
  }

  /**
   * Handles a live update, which contains all messages since the time `since`. Keeps earlier messages, which the user
   * may have loaded by scrolling up.
   */
  private updateMessages(messages: ChatMessage[], since = Number.NEGATIVE_INFINITY): void {
    const earlier = this.messages.filter(({ time }) => time && time.toMillis() < since);
    this.messages = reuseUnchanged(this.messages, [...messages, ...earlier]);
  }
}
