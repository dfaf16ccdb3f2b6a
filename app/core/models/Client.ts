import { ClientImportance } from './enumerations.ts';
import { boolean, oneOf, text, timestamp } from './fields.ts';
import { record } from './record.ts';

/** A contact in an advertiser's private address book. */
export class Client extends record({
  id: text('id').orDocumentId(),
  fullName: text('full_name'),
  phoneNumber: text('phone_number'),
  clientImportance: oneOf('client_importance', ClientImportance),
  relatedCampaignNumber: text('related_campaign_number'),
  knowFromApp: boolean('know_from_app'),
  brief: text('brief'),
  nextActions: text('next_actions'),
  dateTime: timestamp('date_time'),
}) {}
