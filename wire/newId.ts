const alphabet = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';

/** Uses only letters and digits, because some ids are joined with "-" and split again. */
export function newId(length = 20): string {
  let id = '';
  while (id.length < length)
    for (const byte of crypto.getRandomValues(new Uint8Array(length * 2)))
      if (byte < 4 * alphabet.length && id.length < length) id += alphabet[byte % alphabet.length];
  return id;
}
