import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';
import { Timestamp } from '#wire/values.ts';
import type { ChatMessage } from '../../models/ChatMessage.ts';
import { keepSame } from '../../models/record.ts';
import { MessagesRepo } from '../../repositories/MessagesRepo.ts';

const firstPage = 50;
/** In milliseconds. The subscription goes back at least this far, because the clocks of other phones may be slow. */
const aDay = 24 * 3_600_000;

/**
 * The messages of a chat since a point in time, live. That point moves back when the user scrolls up: each page has
 * twice as many messages as the one before. `NextPage` loads the pages and shows their state.
 */
export class MessageHistory {
  /** Newest first. A message that has not changed stays the same object. */
  messages: ChatMessage[] = [];
  pagesRead = 0;
  hasMore = true;
  hasFailed = false;
  private isReading = false;
  readonly #conversationId: string;
  #isOver = false;
  #stop = () => {};

  constructor(conversationId: string) {
    this.#conversationId = conversationId;
    makeAutoObservable(this, { messages: observableRef }, { autoBind: true });
  }

  /** Whether the message is one of the latest, which are visible when the chat opens. */
  isRecent(message: ChatMessage): boolean {
    return this.messages.slice(0, firstPage).includes(message);
  }

  async readMore(): Promise<void> {
    if (this.isReading || !this.hasMore) return;
    this.isReading = true;
    this.hasFailed = false;
    try {
      const { items, next } = await MessagesRepo.instance.getConversationMessagesPage(this.#conversationId, {
        limit: firstPage * 2 ** this.pagesRead,
        before: this.messages.at(-1),
      });
      if (this.#isOver) return;
      runInAction(() => {
        this.messages = [...this.messages, ...items];
        this.pagesRead += 1;
        this.hasMore = next !== undefined;
      });
      this.follow();
    } catch (error) {
      reportCrash(error);
      runInAction(() => {
        this.hasFailed = true;
      });
    }
    runInAction(() => {
      this.isReading = false;
    });
  }

  dispose(): void {
    this.#isOver = true;
    this.#stop();
  }

  /**
   * Subscribes to all messages since the oldest one that is loaded. Once the whole history is loaded, subscribes
   * without a start time, so that no new message is missed because of a wrong clock.
   *
   * The previous subscription stays active until the new one has delivered its first result.
   */
  private follow(): void {
    const stopBefore = this.#stop;
    const oldest = this.hasMore ? this.messages.at(-1)?.time?.toMillis() : undefined;
    const since = oldest && Math.min(oldest, Date.now() - aDay);
    const stop = MessagesRepo.instance
      .getConversationMessagesStream(this.#conversationId, since ? Timestamp.fromMillis(since) : undefined)
      .listen((messages) => {
        stopBefore();
        this.take(messages, since);
      });
    this.#stop = () => {
      stopBefore();
      stop();
    };
  }

  /**
   * Keeps the messages from before `since`: a result that was requested before the user scrolled up does not include
   * the page loaded meanwhile.
   */
  private take(messages: ChatMessage[], since = Number.NEGATIVE_INFINITY): void {
    const earlier = this.messages.filter(({ time }) => time && time.toMillis() < since);
    this.messages = keepSame(this.messages, [...messages, ...earlier]);
  }
}
