// The orders that people give to service providers.

import { type StoredMap, Timestamp } from '#wire/values.ts';
import { OrderStatus } from '../models/enumerations.ts';
import type { PickedFile } from '../models/PickedFile.ts';
import { ratingText, ServiceOrder } from '../models/ServiceOrder.ts';
import { AuthService } from '../services/AuthService.ts';
import { FirestorePath } from '../services/FirestorePath.ts';
import { FirestoreService } from '../services/FirestoreService.ts';
import { picturesAndVideos } from '../services/fileKind.ts';
import type { Live } from '../services/live.ts';
import { inPassing, logFailure } from '../services/logFailure.ts';
import { newNumber } from '../services/newNumber.ts';
import { uploadTime, uploadTo, uploadVideo } from '../services/uploads.ts';
import { FinancialMovementRepo } from './FinancialMovementRepo.ts';

export class ServiceOrdersRepo {
  static readonly instance = new ServiceOrdersRepo();

  /** Uploads what was picked and stores the order. Answers whether it is stored; if not, the record is as it was. */
  async createNewOrder(order: ServiceOrder): Promise<boolean> {
    const { userUID } = order;
    if (!userUID) return false;
    const reference = FirestoreService.instance.getNewDocumentReference('orders');
    const { pictures, videos } = picturesAndVideos(order.pickedFiles);
    try {
      const stored = order.copy({
        id: reference.id,
        imagesURLs: await this.uploadOrderImages(pictures, reference.id, userUID),
        videoURLs: await this.uploadOrderVideos(videos, reference.id, userUID),
        orderNumber: await newNumber('order'),
        orderStatus: 'draft',
        pickedFiles: [],
      });
      await reference.set(stored.toMap());
      Object.assign(order, stored);
    } catch (error) {
      logFailure(reference.path, error);
      return false;
    }
    order.remember();
    return true;
  }

  /** One after the other. The addresses come in the order of the files. */
  uploadOrderImages(files: PickedFile[], orderId: string, userUID: string): Promise<string[]> {
    return inTurn(files, (file) => uploadTo(`users/${userUID}/orders/${orderId}/images`, file));
  }

  uploadOrderVideos(files: PickedFile[], orderId: string, userUID: string): Promise<string[]> {
    return inTurn(files, (file) => uploadVideo(`users/${userUID}/orders/${orderId}/videos/${uploadTime()}`, file));
  }

  /** Stores what was changed on the record, be it the status or anything else. */
  async updateOrderStatus({ serviceOrder }: { serviceOrder: ServiceOrder }): Promise<void> {
    await update(`${serviceOrder.id}`, serviceOrder.changes());
    serviceOrder.remember();
  }

  /** Answers whether the order is cancelled, with all offers on it. What was owed for it is owed no longer. */
  async cancelOrderByUser(order: ServiceOrder, { reason }: { reason: string }): Promise<boolean> {
    const orderStatus = 'cancelled_by_user';
    const orderStatusNumber = OrderStatus.indexOf(orderStatus);
    const cancelDate = Timestamp.now();
    const path = FirestorePath.orderDocumentInOrdersCollection(`${order.id}`);
    const data = {
      order_status: orderStatus,
      order_status_number: orderStatusNumber,
      reason_cancel: reason,
      cancel_date: cancelDate,
    };
    try {
      const offers = await FirestoreService.instance.getCollectionList({
        path: FirestorePath.suggestedProvidersCollectionPath(`${order.id}`),
        builder: (_, uid) => FirestorePath.suggestedProviderDocumentPath(`${order.id}`, uid),
      });
      await FirestoreService.instance.writeTogether([
        { kind: 'update', path, data },
        ...offers.map((offer) => ({ kind: 'update' as const, path: offer, data: { offer_status: orderStatus } })),
      ]);
    } catch (error) {
      logFailure(path, error);
      return false;
    }
    Object.assign(order, { orderStatus, orderStatusNumber, reasonCancelling: reason, cancelDate });
    order.remember();
    const uid = AuthService.instance.currentUserUid();
    if (uid)
      await inPassing(path, FinancialMovementRepo.instance.removeFinancialMovement(uid, { itemReference: path }));
    return true;
  }

  /** Of the provider. */
  sendRatingByUser(orderId: string, { rating }: { rating: number }): Promise<void> {
    return update(orderId, { provider_rating: ratingText(rating) });
  }

  /** Of the person who ordered. */
  sendRatingByProvider(orderId: string, { rating }: { rating: number }): Promise<void> {
    return update(orderId, { user_rating: ratingText(rating) });
  }

  /** Takes a finished order out of the person's list. */
  hideCompleteOrder(orderId: string): Promise<void> {
    return update(orderId, { hide_order_from_user: true });
  }

  /** Changes the order in nothing that counts, so that everybody who watches it looks again. */
  touchOrderDocument(orderId: string): Promise<void> {
    const { seconds, nanoseconds } = Timestamp.now();
    const touched = update(orderId, {
      touch: `${Date.now()}${Math.floor(Math.random() * 9_999_999)}`,
      update_time: `Timestamp(seconds=${seconds}, nanoseconds=${nanoseconds})`,
    });
    return inPassing(FirestorePath.orderDocumentInOrdersCollection(orderId), touched);
  }

  /** Absent when there is none, or none that can be read. */
  getOrder(orderId: string): Promise<ServiceOrder | undefined> {
    return FirestoreService.instance.getDocumentSnapshot({
      path: FirestorePath.orderDocumentInOrdersCollection(orderId),
      builder: readOrder,
    });
  }

  getOrderStream(orderId: string): Live<ServiceOrder | undefined> {
    return FirestoreService.instance.getDocumentStream({
      path: FirestorePath.orderDocumentInOrdersCollection(orderId),
      builder: readOrder,
    });
  }

  /** All orders of a person, the newest first. */
  getUserOrdersStream(userUid: string): Live<ServiceOrder[]> {
    return FirestoreService.instance.getCollectionStreamWithCondition({
      path: 'orders',
      builder: (map) => ServiceOrder.fromMap(map),
      queryBuilder: (query) => query.where('user_uid', 'equal', userUid).orderBy('date_time', 'descending'),
    });
  }

  /** The newest first. An id without an order is left out. */
  async getOrdersDetailsByOrdersId(ids: string[]): Promise<ServiceOrder[]> {
    const orders = await FirestoreService.instance.getCollectionListByIds({
      path: 'orders',
      builder: (map) => ServiceOrder.fromMap(map),
      ids,
    });
    const time = ({ dateTime }: ServiceOrder) => dateTime?.toMillis() ?? 0;
    return orders.sort((one, other) => time(other) - time(one));
  }
}

function update(orderId: string, data: StoredMap): Promise<void> {
  return FirestoreService.instance.update({ path: FirestorePath.orderDocumentInOrdersCollection(orderId), data });
}

/** An unreadable order counts as missing: whoever opened it can only leave. */
function readOrder(map: StoredMap | undefined, id: string): ServiceOrder | undefined {
  try {
    return ServiceOrder.fromMap(map);
  } catch (error) {
    logFailure(FirestorePath.orderDocumentInOrdersCollection(id), error);
    return undefined;
  }
}

async function inTurn(files: PickedFile[], upload: (file: PickedFile) => Promise<string>): Promise<string[]> {
  const addresses: string[] = [];
  for (const file of files) addresses.push(await upload(file));
  return addresses;
}
