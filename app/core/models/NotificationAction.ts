import { text, truth } from './fields.ts';
import { record } from './record.ts';

export class NotificationAction extends record({
  name: text('name'),
  primary: truth('primary'),
  url: text('url'),
}) {}
