import { makeAutoObservable, runInAction } from 'mobx';
import { reportCrash } from '#platform/crashReports.ts';
import { AuthService } from '../../data/AuthService.ts';
import { ChatMessage } from '../../models/ChatMessage.ts';
import { MessagesRepo } from '../../repositories/MessagesRepo.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { MessageItemProvider } from '../../widgets/chat/MessageItemProvider.ts';

/** A recorded voice clip that the user can play, send or delete. */
export class RecordedClip {
  isSending = false;
  /** Plays the clip. */
  readonly item: MessageItemProvider;
  readonly #file: File;
  readonly #message: ChatMessage;
  /** Address of the uploaded file, so that a retry does not upload it again. */
  #uploadedUrl: string | undefined;

  constructor(file: File, durationInMilliSeconds: number) {
    const fields = { messageType: 'USER_VOICE', durationInMilliSeconds } as const;
    this.#file = file;
    this.#message = new ChatMessage({ ...fields, senderId: AuthService.instance.signedInUid(), seen: false });
    this.item = new MessageItemProvider(new ChatMessage({ ...fields, messageContent: URL.createObjectURL(file) }));
    makeAutoObservable(this, { item: false }, { autoBind: true });
  }

  /** Resolves to whether the clip was stored. A failure is reported even if the user has left the chat. */
  async send(conversationId: string, isFirst: boolean): Promise<boolean> {
    this.isSending = true;
    const uploadAttachments = async () => {
      this.#uploadedUrl ??= await MessagesRepo.instance.uploadFileToChat(this.#file, conversationId);
      return { messageContent: this.#uploadedUrl };
    };
    try {
      await MessagesRepo.instance.sendChatMessage(this.#message, conversationId, { uploadAttachments, isFirst });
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
