import { makeAutoObservable } from 'mobx';
import { AuthService } from '../../data/AuthService.ts';
import { tr } from '../../localization/tr.ts';
import type { Conversation } from '../../models/Conversation.ts';
import { ConversationsRepo } from '../../repositories/ConversationsRepo.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { getConversationPeer } from '../../widgets/chat/ConversationItem.tsx';
import { LiveReading } from '../../widgets/LiveReading.ts';
import { openConversation } from './openChat.ts';

/** The chats of the signed-in person. */
export class ConversationsProvider {
  readonly reading: LiveReading<Conversation[]>;
  readonly #uid = AuthService.instance.signedInUid();

  constructor() {
    this.reading = new LiveReading(ConversationsRepo.instance.getUserConversationsStream(this.#uid));
    makeAutoObservable(this, { reading: false }, { autoBind: true });
  }

  /** Those that the person has not deleted, the latest first. One without a message is last. */
  get conversations(): Conversation[] {
    const lastWord = ({ lastMessage }: Conversation) => lastMessage?.time?.toMillis() ?? 0;
    return (this.reading.value ?? [])
      .filter((conversation) => !conversation.isHiddenFor(this.#uid))
      .sort((one, other) => lastWord(other) - lastWord(one));
  }

  start(): void {
    this.reading.start();
  }

  dispose(): void {
    this.reading.dispose();
  }

  open(conversation: Conversation): void {
    openConversation(conversation.uid ?? '', { conversationMember: getConversationPeer(conversation) });
  }

  /** Asks first. The other member keeps the chat. */
  async deleteChat({ uid = '' }: Conversation): Promise<void> {
    const { instance: feedback } = FeedbackService;
    const question = { title: tr('chat_delete_question_message'), yes: tr('delete'), isDeletion: true };
    if (!(await feedback.ask(question))) return;
    await ConversationsRepo.instance.deleteConversation(uid).catch((error) => feedback.showFailure(error));
  }
}
