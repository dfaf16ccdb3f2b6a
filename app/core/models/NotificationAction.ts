import { boolean, text } from './fields.ts';
import { record } from './record.ts';

export class NotificationAction extends record({
  name: text('name'),
  primary: boolean('primary'),
  url: text('url'),
}) {}
