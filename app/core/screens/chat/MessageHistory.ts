import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';
import { Timestamp } from '#wire/values.ts';
import type { ChatMessage } from '../../models/ChatMessage.ts';
import { keepSame } from '../../models/record.ts';
import { MessagesRepo } from '../../repositories/MessagesRepo.ts';

const firstPage = 50;
/** In milliseconds. The clock of another phone can be behind that of this one. */
const aDay = 24 * 3_600_000;

/**
 * The messages of a chat from some moment on, live. The moment moves back as the person scrolls up; each page has twice as
 * many as the one before. `NextPage` shows its far end.
 */
export class MessageHistory {
  /** The newest first. What has not changed stays the same record. */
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

  /** It stands close to the end, where the chat opens. */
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
   * From the oldest message on, or all of them once there are no earlier ones: no phone's clock can then hide a new one.
   * What was followed before is followed until the first answer has come.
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

  /** An answer that was on its way while the person scrolled up lacks what they have got there. */
  private take(messages: ChatMessage[], since = Number.NEGATIVE_INFINITY): void {
    const earlier = this.messages.filter(({ time }) => time && time.toMillis() < since);
    this.messages = keepSame(this.messages, [...messages, ...earlier]);
  }
}
