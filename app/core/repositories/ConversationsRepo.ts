// Chats between users, and records of which users have blocked each other.

import { ArrayUnion, ServiceError, type WriteMap } from '#wire/documents.ts';
import { supportUid } from '#wire/supportUid.ts';
import type { Stored, StoredMap } from '#wire/values.ts';
import { AuthService } from '../data/AuthService.ts';
import { applicationType } from '../data/applicationType.ts';
import type { DocumentQuery } from '../data/DocumentQuery.ts';
import { FirestorePath } from '../data/FirestorePath.ts';
import { cacheRecords, FirestoreService } from '../data/FirestoreService.ts';
import type { Page } from '../data/Page.ts';
import type { Subscribable } from '../data/subscribable.ts';
import { AppProviderUser } from '../models/AppProviderUser.ts';
import type { AppUser } from '../models/AppUser.ts';
import { Block } from '../models/Block.ts';
import { Conversation } from '../models/Conversation.ts';
import { ConversationMembers } from '../models/ConversationMembers.ts';
import { defaultProfilePicture } from '../models/defaultPictures.ts';
import { CampaignsRepo } from './campaigns/CampaignsRepo.ts';
import { ServiceOrdersRepo } from './ServiceOrdersRepo.ts';
import { UsersRepo } from './UsersRepo.ts';

/** Id of the order, advertisement or ticket that a chat is about. */
type Subject = { orderId?: string | undefined; campaignId?: string | undefined; ticketId?: string | undefined };
type Members = { member1Uid: string; member2Uid: string };
type Blocking = { blockerId: string; blockedId: string };

const isUserApp = () => applicationType() === 'user';

const createSupportUser = () =>
  new AppProviderUser({
    uid: supportUid,
    fullName: 'Vorlen support',
    lastSeen: 'now',
    userProfileImage: defaultProfilePicture,
    providerProfileImage: defaultProfilePicture,
  });

export class ConversationsRepo {
  static readonly instance = new ConversationsRepo();

  /**
   * Returns the id of the chat between two users about an order, an advertisement or a ticket. Swapping the two users
   * gives the same id.
   */
  getConversationUid({ member1Uid, member2Uid, orderId, campaignId, ticketId }: Members & Subject): string {
    return `${this.getBlockUid({ member1Uid, member2Uid })}-${orderId ?? campaignId ?? ticketId ?? null}`;
  }

  async checkIfConversationExists(
    userUid: string,
    peerUid: string,
    { orderId, campaignId }: Omit<Subject, 'ticketId'> = {},
  ): Promise<boolean> {
    const id = this.getConversationUid({ member1Uid: userUid, member2Uid: peerUid, orderId, campaignId });
    return (await findConversation(id)) !== undefined;
  }

  /** Returns the existing chat or creates one. */
  async createConversation({
    currentUser,
    peerUser,
    isQeshSupport = false,
    isActive = false,
    ...subject
  }: Subject & {
    currentUser: AppUser;
    peerUser: AppUser | AppProviderUser;
    isQeshSupport?: boolean;
    /** Shows the new chat in chat lists immediately. By default, it appears there after the first message. */
    isActive?: boolean;
  }): Promise<Conversation> {
    const { uid: member2Uid, fullName, phoneNumber } = currentUser;
    const { uid: member1Uid } = peerUser;
    if (!member1Uid || !member2Uid) throw new ServiceError('invalid', 'Both members of a chat need an account.');
    const id = this.getConversationUid({ member1Uid, member2Uid, ...subject });
    const existing = await findConversation(id);
    if (existing) return existing;

    const isWithProvider = isUserApp() && subject.campaignId === undefined;
    const conversation = new Conversation({
      ...subject,
      ...(await loadSubjectNumbers(subject, member2Uid)),
      uid: id,
      senderName: 'Vorlen',
      senderImage: 'packages/vorlen_mobile_core/assets/images/logos/logo.png',
      unreadMessage: 1,
      membersIds: [member1Uid, member2Uid],
      members: [
        new ConversationMembers({
          uid: member1Uid,
          name: peerUser.fullName,
          phoneNumber: peerUser.phoneNumber,
          lastSeen: peerUser.lastSeen,
          image: pictureOf(peerUser, isWithProvider),
        }),
        new ConversationMembers({
          uid: member2Uid,
          name: fullName,
          phoneNumber,
          lastSeen: 'now',
          image: pictureOf(currentUser, !isUserApp()),
        }),
      ],
      isKpfSupport: isQeshSupport,
      isActive,
    });
    try {
      await FirestoreService.instance.set({
        path: FirestorePath.conversationDocument(id),
        data: conversation.toMap(),
      });
    } catch (error) {
      // The other member may have created the chat at the same time.
      const createdMeanwhile = await findConversation(id);
      if (createdMeanwhile) return createdMeanwhile;
      throw error;
    }
    return conversation;
  }

  /** Returns or creates the signed-in user's chat with the support team about a ticket. */
  async createTicketConversation({ ticketId }: { ticketId: string }): Promise<Conversation> {
    const currentUser = await UsersRepo.instance.getAppUser(AuthService.instance.signedInUid());
    if (!currentUser) throw new ServiceError('missing', 'Only users with an account can write to support.');
    return this.createConversation({
      currentUser,
      peerUser: createSupportUser(),
      ticketId,
      isQeshSupport: true,
      isActive: true,
    });
  }

  async getConversation(conversationId: string): Promise<Conversation> {
    const conversation = await findConversation(conversationId);
    if (!conversation) throw new ServiceError('missing', 'Chat not found.');
    return conversation;
  }

  getConversationStream(conversationId: string): Subscribable<Conversation | undefined> {
    return FirestoreService.instance.getDocumentStream({
      path: FirestorePath.conversationDocument(conversationId),
      builder: readConversation,
    });
  }

  /** Emits the first page, latest message first. It includes deleted chats, which the caller must leave out. */
  getUserConversationsStream(uid: string): Subscribable<Page<Conversation>> {
    return FirestoreService.instance.getCollectionPageStream({
      ...chatListQuery(uid),
      builder: cacheRecords(readConversation),
    });
  }

  /** Returns another page of a user's chats. `next` is the cursor from the previous page. */
  getUserConversationsPage(uid: string, next: Stored[] | undefined): Promise<Page<Conversation>> {
    return FirestoreService.instance.getCollectionPage({ ...chatListQuery(uid), builder: readConversation, next });
  }

  /** Adds the chat to the chat lists of both members. */
  activateConversation(conversationId: string): Promise<void> {
    return updateConversation(conversationId, { is_active: true });
  }

  /** Hides the chat from the signed-in user until the next message. The other member still sees it. */
  async deleteConversation(conversationId: string): Promise<void> {
    const uid = AuthService.instance.signedInUid();
    const hiddenKey = isUserApp() ? 'hide_conversation_from_user' : 'hide_conversation_from_provider';
    await updateConversation(conversationId, { [hiddenKey]: true, hidden_for: new ArrayUnion([uid]) });
  }

  /** Id of the document that exists while one of two users blocks the other. Their order does not matter. */
  getBlockUid({ member1Uid, member2Uid }: Members): string {
    return member1Uid < member2Uid ? `${member1Uid}-${member2Uid}` : `${member2Uid}-${member1Uid}`;
  }

  /** Stops all messages between the two users. */
  async blockConversations({ blockerId, blockedId }: Blocking): Promise<void> {
    const blockId = this.getBlockUid({ member1Uid: blockerId, member2Uid: blockedId });
    const block = new Block({
      blockId,
      blockerId: AuthService.instance.signedInUid(),
      user1Uid: blockerId,
      user2Uid: blockedId,
    });
    await FirestoreService.instance.set({ path: FirestorePath.blockDocument(blockId), data: block.toMap() });
  }

  async unBlock({ blockerId, blockedId }: Blocking): Promise<void> {
    const blockId = this.getBlockUid({ member1Uid: blockerId, member2Uid: blockedId });
    await FirestoreService.instance.deleteDocument({ path: FirestorePath.blockDocument(blockId) });
  }

  /** Emits a `Block` if one of the two users has blocked the other, and otherwise undefined. */
  getConversationBlock({ blockerId, blockedId }: Blocking): Subscribable<Block | undefined> {
    return FirestoreService.instance.getDocumentStream({
      path: FirestorePath.blockDocument(this.getBlockUid({ member1Uid: blockerId, member2Uid: blockedId })),
      builder: (map) => Block.fromMap(map),
    });
  }
}

/** Loaded in pages, because anybody can start chats with a user, so there can be too many for one response. */
const chatListQuery = (uid: string) => ({
  path: 'conversations',
  queryBuilder: (query: DocumentQuery) =>
    query
      .where('members_ids', 'array-contains', uid)
      .where('is_active', 'equal', true)
      .orderBy('last_message.time', 'descending'),
  limit: 100,
});

function findConversation(conversationId: string): Promise<Conversation | undefined> {
  return FirestoreService.instance.getDocumentSnapshot({
    path: FirestorePath.conversationDocument(conversationId),
    builder: readConversation,
  });
}

function readConversation(map: StoredMap | undefined, id: string): Conversation | undefined {
  const conversation = Conversation.fromMap(map, id);
  const lastMessage = conversation?.lastMessage?.visibleTo(AuthService.instance.currentUserUid());
  return conversation?.copy({ lastMessage });
}

function updateConversation(conversationId: string, data: WriteMap): Promise<void> {
  return FirestoreService.instance.update({ path: FirestorePath.conversationDocument(conversationId), data });
}

function pictureOf(person: AppUser | AppProviderUser, isAsProvider: boolean): string | undefined {
  const providerPicture = 'providerProfileImage' in person ? person.providerProfileImage : undefined;
  return (isAsProvider ? providerPicture : undefined) ?? person.userProfileImage;
}

/** Returns the number of the order, advertisement or ticket that a chat is about. Throws if it does not exist. */
async function loadSubjectNumbers({ orderId, campaignId, ticketId }: Subject, uid: string) {
  const [order, campaign, ticket] = await Promise.all([
    orderId ? requireSubject(ServiceOrdersRepo.instance.getOrder(orderId)) : undefined,
    campaignId ? requireSubject(CampaignsRepo.instance.getCampaign(campaignId)) : undefined,
    ticketId ? requireSubject(UsersRepo.instance.getTicket(uid, ticketId)) : undefined,
  ]);
  return {
    orderNumber: order?.orderNumber,
    campaignNumber: campaign?.campaignNumber,
    ticketNumber: ticket?.ticketNumber,
  };
}

async function requireSubject<T>(subject: Promise<T | undefined>): Promise<T> {
  const found = await subject;
  if (!found) throw new ServiceError('missing', 'The subject of the chat does not exist.');
  return found;
}
