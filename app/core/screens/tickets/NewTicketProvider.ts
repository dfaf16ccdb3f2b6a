import { makeAutoObservable, observableRef } from 'mobx';
import { AuthService } from '../../data/AuthService.ts';
import { newNumber } from '../../data/newNumber.ts';
import type { FirestoreTicket } from '../../models/FirestoreTicket.ts';
import { Ticket } from '../../models/Ticket.ts';
import { FirestoreTicketRepo } from '../../repositories/FirestoreTicketRepo.ts';
import { Reading } from '../../widgets/Reading.ts';
import { nameOf } from './nameOf.ts';

/** The one category within which people choose a type. */
const ticketCategoryWithTypesId = 'pkjXvlHlp8mwdYqSO9Ld';

export class NewTicketProvider {
  readonly choices = new Reading(readChoices);
  category: FirestoreTicket | undefined;
  type: FirestoreTicket | undefined;
  message = '';
  readonly #ticket = new Ticket();

  constructor() {
    makeAutoObservable(this, { choices: false, category: observableRef, type: observableRef }, { autoBind: true });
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

  async send(): Promise<void> {
    const ticket = this.#ticket;
    const { category, type, message } = this;
    Object.assign(ticket, {
      ticketCategory: nameOf(category),
      ticketType: nameOf(type ?? category),
      ticketCategoryId: category?.id,
      ticketTypeId: type?.id,
      message,
    });
    ticket.ticketNumber ??= await newNumber('ticket');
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
