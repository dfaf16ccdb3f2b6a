// An advertiser's private address book, and the meetings with each client in it.

import { callFunction } from '#platform/functions.ts';
import { writeRiyadhTime } from '#wire/riyadhTime.ts';
import { Timestamp } from '#wire/values.ts';
import { AuthService } from '../data/AuthService.ts';
import type { DocumentQuery } from '../data/DocumentQuery.ts';
import { FirestorePath } from '../data/FirestorePath.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { logFailure, trySucceeds } from '../data/logFailure.ts';
import type { OnProgress } from '../data/progress.ts';
import { storeChanges, tryStoreRecord } from '../data/storeRecord.ts';
import { type Subscribable, subscribableOf } from '../data/subscribable.ts';
import { uploadSingleTo } from '../data/uploads.ts';
import { Client } from '../models/Client.ts';
import { ClientMeeting } from '../models/ClientMeeting.ts';
import type { PickedFile } from '../models/PickedFile.ts';

interface MeetingReminder {
  uid: string;
  clientId: string;
  clientName: string | undefined;
  time: Date;
}

export class ClientsRepo {
  static readonly instance = new ClientsRepo();

  /** Emits a client of the signed-in user, or undefined if the client does not exist. */
  getCurrentClient(clientId: string): Subscribable<Client | undefined> {
    const uid = AuthService.instance.currentUserUid();
    if (!uid) return subscribableOf(undefined);
    return FirestoreService.instance.getDocumentStream({
      path: FirestorePath.userClientDocument(uid, clientId),
      builder: (map, id) => Client.fromMap(map, id),
    });
  }

  /** Returns the latest 100 meetings, newest first. */
  getUserClientMeetings(uid: string, clientId: string): Promise<ClientMeeting[]> {
    return FirestoreService.instance.getCollectionListWithCondition({
      path: FirestorePath.userClientMeetingsCollection(uid),
      builder: (map) => ClientMeeting.fromMap(map),
      queryBuilder: (query) => whereClient(clientId)(query).orderBy('date_time', 'descending'),
    });
  }

  /** Writes the changed fields of the client. Returns whether they were stored. */
  async updateClient(uid: string, client: Client): Promise<boolean> {
    if (!client.id) return false;
    const path = FirestorePath.userClientDocument(uid, client.id);
    return trySucceeds(path, () => storeChanges(path, client));
  }

  /** Deletes the meetings and then the client, so that a failed call can be retried. Returns whether it succeeded. */
  async deleteClient(uid: string, { id }: Client): Promise<boolean> {
    if (!id) return false;
    const path = FirestorePath.userClientDocument(uid, id);
    return trySucceeds(path, async () => {
      await FirestoreService.instance.deleteData({
        path: FirestorePath.userClientMeetingsCollection(uid),
        queryBuilder: whereClient(id),
      });
      await FirestoreService.instance.deleteDocument({ path });
    });
  }

  /** Uploads the picked files and stores the meeting. Returns whether it was stored. */
  createNewClientMeeting(uid: string, meeting: ClientMeeting, progress?: OnProgress): Promise<boolean> {
    const { pickedFiles } = meeting;
    return tryStoreRecord(FirestorePath.userClientMeetingsCollection(uid), meeting, {
      prepare: async (id) => ({
        fileUrl: await this.uploadClientMeetingFile(pickedFiles, id, uid, progress),
        pickedFiles: [],
      }),
      initialValues: async () => ({ dateTime: Timestamp.now() }),
    });
  }

  /** Uploads the only file in `files`, if any, and returns its URL. */
  uploadClientMeetingFile(
    files: PickedFile[],
    meetingId: string,
    uid: string,
    progress?: OnProgress,
  ): Promise<string | undefined> {
    return uploadSingleTo(`users/${uid}/clients/${meetingId}/files`, files, progress);
  }

  /** Schedules a notification for the user at the given time. Returns whether it was scheduled. */
  async remindOfMeeting({ uid, clientId, clientName, time }: MeetingReminder): Promise<boolean> {
    try {
      const response = await callFunction('europe-west1', 'meetingCloudTask', {
        user_id: uid,
        client_id: clientId,
        date_time: writeRiyadhTime(time),
        client_name: clientName || ' ',
      });
      return (response as { result?: string } | null)?.result === 'success';
    } catch (error) {
      logFailure(FirestorePath.userClientDocument(uid, clientId), error);
      return false;
    }
  }
}

const whereClient = (clientId: string) => (query: DocumentQuery) => query.where('client_id', 'equal', clientId);
