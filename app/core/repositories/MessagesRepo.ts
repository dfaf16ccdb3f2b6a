// Chat messages, and the files sent with them. When a message is stored, the services add the chat to the chat lists of
// both members, count the unseen messages and notify the recipient.

import { uploadFile } from '#platform/files.ts';
import type { StoredMap, Timestamp } from '#wire/values.ts';
import { AuthService } from '../data/AuthService.ts';
import type { DocumentQuery } from '../data/DocumentQuery.ts';
import { FirestorePath } from '../data/FirestorePath.ts';
import { cacheRecords, FirestoreService } from '../data/FirestoreService.ts';
import { fileKind } from '../data/fileKind.ts';
import { logIfFails, trySucceeds } from '../data/logFailure.ts';
import type { Page } from '../data/Page.ts';
import type { OnProgress } from '../data/progress.ts';
import { storeOnce } from '../data/storeOnce.ts';
import type { Subscribable } from '../data/subscribable.ts';
import { uploadMicroseconds, uploadVideo } from '../data/uploads.ts';
import { ChatMessage } from '../models/ChatMessage.ts';
import type { PickedFile } from '../models/PickedFile.ts';
import { ConversationsRepo } from './ConversationsRepo.ts';

interface SendOptions {
  /** Uploads the message's files. Returns the fields to add to the stored message, such as the URLs of the files. */
  uploadAttachments?: (() => Promise<Partial<ChatMessage>>) | undefined;
  isFirst?: boolean | undefined;
}

export class MessagesRepo {
  static readonly instance = new MessagesRepo();

  /**
   * Emits all messages, or those sent since a given time, newest first. A notice replaces the content of messages that
   * the signed-in user has deleted. Unchanged messages remain the same objects, so they are not rendered again.
   */
  getConversationMessagesStream(conversationId: string, since?: Timestamp): Subscribable<ChatMessage[]> {
    return FirestoreService.instance.getCollectionStreamWithCondition({
      path: FirestorePath.messagesCollection(conversationId),
      builder: cacheRecords(readMessage),
      queryBuilder: (query) => newestFirst(since ? query.where('time', 'at-least', since) : query),
    });
  }

  /** Returns the newest messages, or the newest ones before a given message. */
  getConversationMessagesPage(
    conversationId: string,
    { limit, before }: { limit: number; before?: ChatMessage | undefined },
  ): Promise<Page<ChatMessage>> {
    return FirestoreService.instance.getCollectionPage({
      path: FirestorePath.messagesCollection(conversationId),
      builder: readMessage,
      queryBuilder: newestFirst,
      limit,
      next: before?.time && before.id ? [before.time, before.id] : undefined,
    });
  }

  /**
   * Sends a message. If it is the first one of the chat (`isFirst`), also adds the chat to the chat lists of both
   * members, without waiting for the services to do so.
   */
  async sendChatMessage(
    message: ChatMessage,
    conversationId: string,
    { uploadAttachments = async () => ({}), isFirst = false }: SendOptions = {},
  ): Promise<void> {
    await storeOnce(FirestorePath.messagesCollection(conversationId), message, {
      prepare: async () => message.copy(await uploadAttachments()),
    });
    if (!isFirst) return;
    const path = FirestorePath.conversationDocument(conversationId);
    await logIfFails(path, ConversationsRepo.instance.activateConversation(conversationId));
  }

  /** Sends a text as the signed-in user. Line breaks are replaced by spaces. */
  async sendText(text: string, conversationId: string): Promise<void> {
    await this.sendChatMessage(textMessage(text), conversationId);
  }

  /** Marks all messages of the other member as seen, or those up to a given time. Returns whether it succeeded. */
  setAllMessagesToSeen(conversationId: string, peerUid: string, until?: Timestamp): Promise<boolean> {
    const path = FirestorePath.messagesCollection(conversationId);
    const markSeen = () =>
      FirestoreService.instance.updateData({
        path,
        queryBuilder: (query) => {
          const unseen = query.where('senderId', 'equal', peerUid).where('seen', 'equal', false);
          return until ? unseen.where('time', 'at-most', until) : unseen;
        },
        data: { seen: true },
      });
    return trySucceeds(path, markSeen);
  }

  /** Deletes a message for the signed-in user. If they have sent it, it is also deleted for the other member. */
  async deleteChatMessage(conversationId: string, messageId: string, senderUid: string): Promise<void> {
    const isSender = senderUid === AuthService.instance.currentUserUid();
    await FirestoreService.instance.update({
      path: FirestorePath.messageDocument(conversationId, messageId),
      // "hide_message_by_provider" hides a message from its receiver, "hide_message_by_user" from its sender.
      data: { hide_message_by_provider: true, ...(isSender && { hide_message_by_user: true }) },
    });
  }

  /** Uploads a file and returns its URL. */
  async uploadFileToChat(file: PickedFile, conversationId: string, progress?: OnProgress): Promise<string> {
    const uid = AuthService.instance.signedInUid();
    const path = `users/${uid}/conversations_files/${conversationId}/${uploadMicroseconds()}`;
    return fileKind(file) === 'video' ? uploadVideo(path, file, progress) : uploadFile(path, file, progress);
  }
}

const newestFirst = (query: DocumentQuery) => query.orderBy('time', 'descending');

function readMessage(map: StoredMap | undefined, id: string): ChatMessage | undefined {
  return ChatMessage.fromMap(map, id)?.visibleTo(AuthService.instance.currentUserUid());
}

/**
 * Creates a text message. Line breaks are replaced by spaces. If the text is only a "www." address, "https://" is added
 * to make it a link.
 */
export function textMessage(text: string): ChatMessage {
  const line = text.trim().replace(/\s*\n\s*/g, ' ');
  return new ChatMessage({
    senderId: AuthService.instance.signedInUid(),
    messageType: 'USER_TEXT',
    messageContent: /^www\.\S+$/i.test(line) ? `https://${line}` : line,
    seen: false,
  });
}
