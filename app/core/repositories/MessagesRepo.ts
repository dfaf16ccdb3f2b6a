// The messages of chats, and the files sent with them. What follows from a message is done by the services: the chat is
// listed, its unseen messages are counted, and the other member hears of it.

import { uploadFile } from '#platform/files.ts';
import { ChatMessage } from '../models/ChatMessage.ts';
import type { PickedFile } from '../models/PickedFile.ts';
import { AuthService } from '../services/AuthService.ts';
import { FirestorePath } from '../services/FirestorePath.ts';
import { FirestoreService } from '../services/FirestoreService.ts';
import { fileKind } from '../services/fileKind.ts';
import type { Live } from '../services/live.ts';
import { inPassing } from '../services/logFailure.ts';
import { uploadMicroseconds, uploadVideo } from '../services/uploads.ts';

export class MessagesRepo {
  static readonly instance = new MessagesRepo();

  /** The newest first, as the signed-in person sees them. */
  getConversationMessagesStream(conversationId: string): Live<ChatMessage[]> {
    return FirestoreService.instance.getCollectionStreamWithCondition({
      path: FirestorePath.messagesCollection(conversationId),
      builder: (map, id) => ChatMessage.fromMap(map, id)?.seenBy(AuthService.instance.currentUserUid()),
      queryBuilder: (query) => query.orderBy('time', 'descending'),
    });
  }

  async sendChatMessage(message: ChatMessage, conversationId: string): Promise<void> {
    const path = FirestorePath.messagesCollection(conversationId);
    await FirestoreService.instance.addDocument({ path, data: message.toMap() });
  }

  /** What the signed-in person wrote, in one line. */
  async sendText(text: string, conversationId: string): Promise<void> {
    const message = new ChatMessage({
      senderId: AuthService.instance.signedInUid(),
      messageType: 'USER_TEXT',
      messageContent: text.trim().replace(/\s*\n\s*/g, ' '),
      seen: false,
    });
    await this.sendChatMessage(message, conversationId);
  }

  /** All messages of the other member that were not seen yet. */
  setAllMessagesToSeen(conversationId: string, peerUid: string): Promise<void> {
    const path = FirestorePath.messagesCollection(conversationId);
    const seen = FirestoreService.instance.updateData({
      path,
      queryBuilder: (query) => query.where('senderId', 'equal', peerUid).where('seen', 'equal', false),
      data: { seen: true },
    });
    return inPassing(path, seen);
  }

  /** One's own message is gone for both members, that of the other for oneself alone. */
  async deleteChatMessage(conversationId: string, messageId: string, senderUid: string): Promise<void> {
    const isOwn = senderUid === AuthService.instance.currentUserUid();
    await FirestoreService.instance.update({
      path: FirestorePath.messageDocument(conversationId, messageId),
      data: { hide_message_by_provider: true, ...(isOwn && { hide_message_by_user: true }) },
    });
  }

  /** Answers the address to put into the message. */
  async uploadFileToChat(file: PickedFile, conversationId: string): Promise<string> {
    const uid = AuthService.instance.signedInUid();
    const path = `users/${uid}/conversations_files/${conversationId}/${uploadMicroseconds()}`;
    return fileKind(file) === 'video' ? uploadVideo(path, file) : uploadFile(path, file);
  }
}
