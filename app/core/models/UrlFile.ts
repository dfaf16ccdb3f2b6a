import { text } from './fields.ts';
import { record } from './record.ts';

/** An uploaded image or video. */
export class UrlFile extends record({
  url: text('url'),
  /** "IMAGE" or "VIDEO". */
  urlType: text('url_type'),
}) {}
