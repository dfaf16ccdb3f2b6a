import { makeAutoObservable, observableRef } from 'mobx';
import { AuthService } from '../../data/AuthService.ts';
import { tr } from '../../localization/tr.ts';
import type { FirestoreTicket } from '../../models/FirestoreTicket.ts';
import { Ticket } from '../../models/Ticket.ts';
import { FirestoreTicketRepo } from '../../repositories/FirestoreTicketRepo.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { save } from '../../services/save.tsx';
import { AsyncData } from '../../widgets/AsyncData.ts';
import { Icon } from '../../widgets/icons/Icon.tsx';
import { ticketChoiceName } from './ticketChoiceName.ts';

/** The only ticket category for which the user also chooses a type. */
const ticketCategoryWithTypesId = 'pkjXvlHlp8mwdYqSO9Ld';

export class NewTicketProvider {
  readonly choices = new AsyncData(readChoices);
  category: FirestoreTicket | undefined;
  type: FirestoreTicket | undefined;
  message = '';
  readonly record = new Ticket();
  readonly #close: () => void;
  readonly #about: string | undefined;

  constructor(close: () => void, about?: string) {
    this.#close = close;
    this.#about = about;
    makeAutoObservable(
      this,
      { choices: false, record: false, category: observableRef, type: observableRef },
      { autoBind: true },
    );
  }

  start(): void {
    void this.choices.start();
  }

  get hasTypes(): boolean {
    return this.category?.id === ticketCategoryWithTypesId;
  }

  get canBeSent(): boolean {
    return this.category !== undefined && (!this.hasTypes || this.type !== undefined) && this.message.trim() !== '';
  }

  selectCategory(category: FirestoreTicket): void {
    this.category = category;
    this.type = undefined;
  }

  selectType(type: FirestoreTicket): void {
    this.type = type;
  }

  write(message: string): void {
    this.message = message;
  }

  /** Resolves to whether the ticket was stored. */
  send(): Promise<boolean> {
    return save(this.store, { onSaved: this.showSent });
  }

  private async showSent(): Promise<void> {
    await FeedbackService.instance.showMessage({
      header: <Icon name="states/success" color="action" />,
      title: tr('ticket was sent'),
      desc: tr('will review your message and reply asap'),
    }).result;
    this.#close();
  }

  private async store(): Promise<void> {
    const ticket = this.record;
    const { category, type, message } = this;
    Object.assign(ticket, {
      ticketCategory: ticketChoiceName(category),
      ticketType: ticketChoiceName(type ?? category),
      ticketCategoryId: category?.id,
      ticketTypeId: type?.id,
      message: this.#about ? `${this.#about}\n${message}` : message,
    });
    await FirestoreTicketRepo.instance.createTicket(ticket, AuthService.instance.currentUserUid() ?? '');
  }
}

async function readChoices() {
  const repo = FirestoreTicketRepo.instance;
  const [categories, types] = await Promise.all([
    repo.getFireStoreTicketsCategories(),
    repo.getFireStoreTicketsForSomeCategory(ticketCategoryWithTypesId),
  ]);
  return { categories, types };
}
