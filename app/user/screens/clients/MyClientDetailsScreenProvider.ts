import { makeAutoObservable, observableRef } from 'mobx';
import { AuthService } from '#core/data/AuthService.ts';
import { tr } from '#core/localization/tr.ts';
import type { Client } from '#core/models/Client.ts';
import { ClientsRepo } from '#core/repositories/ClientsRepo.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { save } from '#core/services/save.tsx';
import { AsyncData } from '#core/widgets/AsyncData.ts';
import { LiveData } from '#core/widgets/LiveData.ts';

/** A client from the user's address book, and the notes about meetings with this client. */
export class MyClientDetailsScreenProvider {
  readonly clientData: LiveData<Client | undefined>;
  readonly meetings: AsyncData<Awaited<ReturnType<ClientsRepo['getUserClientMeetings']>>>;
  /** Set during the deletion, so that the screen can still show the client after their document has been deleted. */
  private clientBeingDeleted: Client | undefined;
  readonly #uid = AuthService.instance.signedInUid();
  readonly #close: (isChanged: boolean) => void;

  constructor(clientId: string, close: (isChanged: boolean) => void) {
    this.#close = close;
    this.clientData = new LiveData(ClientsRepo.instance.getCurrentClient(clientId));
    this.meetings = new AsyncData(() => ClientsRepo.instance.getUserClientMeetings(this.#uid, clientId));
    makeAutoObservable<this, 'clientBeingDeleted'>(
      this,
      { clientData: false, meetings: false, clientBeingDeleted: observableRef },
      { autoBind: true },
    );
  }

  start(): void {
    this.clientData.start();
    void this.meetings.start();
  }

  dispose(): void {
    this.clientData.dispose();
  }

  /** Undefined until loaded, or if the client does not exist. */
  get currentClient(): Client | undefined {
    return this.clientBeingDeleted ?? this.clientData.value;
  }

  async askToDelete(): Promise<void> {
    const isSure = await FeedbackService.instance.confirm({
      title: tr('client_delete_question'),
      desc: tr('client_delete_question_message'),
      yes: tr('delete'),
      isDeletion: true,
    });
    if (isSure) await this.deleteClient();
  }

  /** Deletes the client and all their meetings. Returns whether this has succeeded. */
  deleteClient(): Promise<boolean> {
    return save(this.remove, {
      onSaved: () =>
        FeedbackService.instance.showMessage({
          kind: 'done',
          title: tr('client_deleted'),
          desc: tr('client_deleted_message'),
          onButtonClick: () => this.#close(true),
        }),
    });
  }

  private async remove(): Promise<boolean> {
    const client = this.currentClient;
    if (!client) return false;
    this.setClientBeingDeleted(client);
    const isDeleted = await ClientsRepo.instance.deleteClient(this.#uid, client);
    if (!isDeleted) this.setClientBeingDeleted(undefined);
    return isDeleted;
  }

  private setClientBeingDeleted(client: Client | undefined): void {
    this.clientBeingDeleted = client;
  }
}
