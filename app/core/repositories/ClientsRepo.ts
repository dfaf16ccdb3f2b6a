// An advertiser's own book of clients, and what was agreed with each of them.

import { Timestamp } from '#wire/values.ts';
import { Client } from '../models/Client.ts';
import { ClientMeeting } from '../models/ClientMeeting.ts';
import type { PickedFile } from '../models/PickedFile.ts';
import { AuthService } from '../services/AuthService.ts';
import type { DocumentQuery } from '../services/DocumentQuery.ts';
import { FirestorePath } from '../services/FirestorePath.ts';
import { FirestoreService } from '../services/FirestoreService.ts';
import { type Live, unchanging } from '../services/live.ts';
import { logFailure } from '../services/logFailure.ts';
import { uploadTo } from '../services/uploads.ts';

export class ClientsRepo {
  static readonly instance = new ClientsRepo();

  /** Of the signed-in person. Absent while there is no such client. */
  getCurrentClient(clientId: string): Live<Client | undefined> {
    const uid = AuthService.instance.currentUserUid();
    if (!uid) return unchanging(undefined);
    return FirestoreService.instance.getDocumentStream({
      path: FirestorePath.userClientDocument(uid, clientId),
      builder: (map) => Client.fromMap(map),
    });
  }

  getUserClientMeetings(uid: string, clientId: string): Promise<ClientMeeting[]> {
    return FirestoreService.instance.getCollectionListWithCondition({
      path: FirestorePath.userClientMeetingsCollection(uid),
      builder: (map) => ClientMeeting.fromMap(map),
      queryBuilder: withClient(clientId),
    });
  }

  /** Writes what was set on the client. Answers whether it is stored. */
  async updateClient(uid: string, client: Client): Promise<boolean> {
    const path = FirestorePath.userClientDocument(uid, `${client.id}`);
    try {
      await FirestoreService.instance.update({ path, data: client.changes() });
      client.remember();
      return true;
    } catch (error) {
      logFailure(path, error);
      return false;
    }
  }

  /** With all their meetings. Answers whether nothing is left; if not, the client is still there for another try. */
  async deleteClient(uid: string, client: Client): Promise<boolean> {
    const path = FirestorePath.userClientDocument(uid, `${client.id}`);
    try {
      await FirestoreService.instance.deleteData({
        path: FirestorePath.userClientMeetingsCollection(uid),
        queryBuilder: withClient(`${client.id}`),
      });
      await FirestoreService.instance.deleteDocument({ path });
      return true;
    } catch (error) {
      logFailure(path, error);
      return false;
    }
  }

  /** Uploads what was picked and stores the meeting. Answers whether it is stored; if not, the record is as it was. */
  async createNewClientMeeting(uid: string, meeting: ClientMeeting): Promise<boolean> {
    const reference = FirestoreService.instance.getNewDocumentReference(
      FirestorePath.userClientMeetingsCollection(uid),
    );
    const { id, path } = reference;
    try {
      const fileUrl = await this.uploadClientMeetingFile(meeting.pickedFiles, id, uid);
      const stored = { id, fileUrl, dateTime: Timestamp.now() };
      await reference.set(meeting.copy(stored).toMap());
      Object.assign(meeting, stored).remember();
      return true;
    } catch (error) {
      logFailure(path, error);
      return false;
    }
  }

  /** One after the other. Answers the address of the last one, which the meeting keeps. */
  async uploadClientMeetingFile(files: PickedFile[], meetingId: string, uid: string): Promise<string | undefined> {
    let address: string | undefined;
    for (const file of files) address = await uploadTo(`users/${uid}/clients/${meetingId}/files`, file);
    return address;
  }
}

const withClient = (clientId: string) => (query: DocumentQuery) => query.where('client_id', 'equal', clientId);
