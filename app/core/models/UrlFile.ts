import { text } from './fields.ts';
import { record } from './record.ts';

/** A picture or video that is already uploaded. */
export class UrlFile extends record({
  url: text('url'),
  /** "IMAGE" or "VIDEO". */
  urlType: text('url_type'),
}) {}
