import { makeAutoObservable, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';
import { AuthService } from '../../data/AuthService.ts';
import { ChatMessage } from '../../models/ChatMessage.ts';
import { MessagesRepo } from '../../repositories/MessagesRepo.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { MessageItemProvider } from '../../widgets/chat/MessageItemProvider.ts';

/** A clip that was recorded and waits to be heard, sent or thrown away. */
export class RecordedClip {
  isSending = false;
  /** Plays it. */
  readonly item: MessageItemProvider;
  readonly #file: File;
  readonly #message: ChatMessage;
  /** Where it has gone up; the next try need not send it again. */
  #address: string | undefined;

  constructor(file: File, durationInMilliSeconds: number) {
    const about = { messageType: 'USER_VOICE', durationInMilliSeconds } as const;
    this.#file = file;
    this.#message = new ChatMessage({ ...about, senderId: AuthService.instance.signedInUid(), seen: false });
    this.item = new MessageItemProvider(new ChatMessage({ ...about, messageContent: URL.createObjectURL(file) }));
    makeAutoObservable(this, { item: false }, { autoBind: true });
  }

  /** Answers whether it is stored. The person hears of a failure wherever they are by then. */
  async send(conversationId: string, isFirst: boolean): Promise<boolean> {
    this.isSending = true;
    const complete = async () => {
      this.#address ??= await MessagesRepo.instance.uploadFileToChat(this.#file, conversationId);
      return { messageContent: this.#address };
    };
    try {
      await MessagesRepo.instance.sendChatMessage(this.#message, conversationId, { complete, isFirst });
      return true;
    } catch (error) {
      reportCrash(error);
      FeedbackService.instance.showErrorRawSnackBar({ title: 'not_sent', description: 'something_wrong_msg' });
      return false;
    } finally {
      runInAction(() => {
        this.isSending = false;
      });
    }
  }

  dispose(): void {
    this.item.dispose();
    URL.revokeObjectURL(this.item.content);
  }
}
