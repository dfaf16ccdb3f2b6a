// What the person has sent in a chat and the services have not stored yet. Leaving the chat loses nothing of it; a reload
// and signing out do.

import { makeAutoObservable, observable, observableRef, runInAction } from 'mobx';
import { identity } from '#platform/identity.ts';
import type { Progress } from '../../data/progress.ts';
import { chosenIdOf } from '../../data/storeRecord.ts';
import type { ChatMessage } from '../../models/ChatMessage.ts';
import { MessagesRepo } from '../../repositories/MessagesRepo.ts';

/** Uploads what belongs to a message, and answers what only the stored one holds. */
export type Complete = (progress: Progress) => Promise<Partial<ChatMessage>>;

/** One message on its way. */
export class Unsent {
  state: 'under-way' | 'failed' | 'stored' = 'under-way';
  /** How much of its file has gone up, from 0 to 1. */
  sentPart: number | undefined;
  readonly #conversationId: string;
  readonly #complete: Complete | undefined;

  constructor(
    readonly message: ChatMessage,
    conversationId: string,
    complete?: Complete,
  ) {
    this.#conversationId = conversationId;
    this.#complete = complete;
    makeAutoObservable(this, { message: observableRef }, { autoBind: true });
  }

  get isFile(): boolean {
    return this.#complete !== undefined;
  }

  /** However often it is tried, the message is stored once. */
  async send(): Promise<void> {
    if (this.state === 'stored') return;
    this.state = 'under-way';
    this.sentPart = undefined;
    const complete = this.#complete && (() => (this.#complete as Complete)(this.follow));
    const sending = MessagesRepo.instance.sendChatMessage(this.message, this.#conversationId, complete);
    // The stored message will have the same, and takes over its place.
    this.message.id = chosenIdOf(this.message);
    const state = await sending.then(
      () => 'stored' as const,
      () => 'failed' as const,
    );
    runInAction(() => {
      this.state = state;
    });
  }

  private follow(part: number): void {
    this.sentPart = part;
  }
}

export class Outbox {
  static readonly instance = new Outbox();

  /** Of files that were sent from here, by their messages' ids. They need not come back over the network. */
  readonly #localFiles = new Map<string, string>();
  private readonly chats = observable.map<string, readonly Unsent[]>({}, { deep: false });

  constructor() {
    let { uid } = identity;
    identity.listen(() => {
      if (uid !== identity.uid) this.empty();
      uid = identity.uid;
    });
  }

  /** Where a file that was sent from here can be read at once. */
  localFile(messageId: string): string | undefined {
    return this.#localFiles.get(messageId);
  }

  /** In the order in which they were sent. */
  of(conversationId: string): readonly Unsent[] {
    return this.chats.get(conversationId) ?? [];
  }

  /** Shows at once, and tells when it is stored or has failed. */
  send(message: ChatMessage, conversationId: string, complete?: Complete): Promise<void> {
    const unsent = new Unsent(message, conversationId, complete);
    const sending = unsent.send();
    if (complete) this.#localFiles.set(`${message.id}`, `${message.messageContent}`);
    runInAction(() => this.chats.set(conversationId, [...this.of(conversationId), unsent]));
    return sending;
  }

  /** Those that stand in the chat now, and those that the person gives up. */
  forget(conversationId: string, isGone: (unsent: Unsent) => boolean): void {
    const left = this.of(conversationId).filter((unsent) => !isGone(unsent));
    if (left.length < this.of(conversationId).length) runInAction(() => this.chats.set(conversationId, left));
  }
  private empty(): void {
    this.chats.clear();
    for (const address of this.#localFiles.values()) URL.revokeObjectURL(address);
    this.#localFiles.clear();
  }
}
