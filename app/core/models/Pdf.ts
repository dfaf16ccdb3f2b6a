import { text } from './fields.ts';
import { record } from './record.ts';

/** A legal or help document. */
export class Pdf extends record({
  key: text('key'),
  url: text('url'),
  urlEn: text('url_en').orKey('url'),
}) {}
