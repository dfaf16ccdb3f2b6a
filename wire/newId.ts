const letters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';

/** Letters and digits only: some ids are joined with "-" and taken apart again. */
export function newId(length = 20): string {
  let id = '';
  while (id.length < length)
    for (const byte of crypto.getRandomValues(new Uint8Array(length * 2)))
      if (byte < 4 * letters.length && id.length < length) id += letters[byte % letters.length];
  return id;
}
