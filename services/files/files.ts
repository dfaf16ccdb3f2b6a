// The file store. Users upload files to their own folders, and anyone who has a file's address can read it.

import { Readable } from 'node:stream';
import type { HttpBindings } from '@hono/node-server';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import type { Context } from 'hono';
import { ServiceError } from '#wire/documents.ts';
import { maxFileBytes } from '#wire/files.ts';
import { tokenOf } from '../identity/identity.ts';
import type { Caller, StartService } from '../Services.ts';
import { sendFile } from './sendFile.ts';
import { checkPath, openFileStore, type StoredFile, tooLarge } from './store.ts';
import { createUploadLimiter } from './uploadLimiter.ts';

const prefix = '/services/files/o/';

/** Users can only upload to "users/{uid}/…" and "listings/{uid}/…" with their own uid. */
const ownedFolders = ['users', 'listings'];

export const startFiles: StartService = async (services) => {
  const store = await openFileStore(services);
  const uploadLimiter = createUploadLimiter({
    freeBytes: store.freeBytes,
    uploadedToday: (uid) => store.bytesStoredToday(ownedFolders.map((folder) => `${folder}/${uid}`)),
  });

  services.http.put(`${prefix}*`, async (context) => {
    const path = pathIn(context);
    const uid = ownerOf(path, await services.identity.callerOf(tokenOf(context)));
    const size = Number(context.req.header('content-length') ?? maxFileBytes);
    if (size > maxFileBytes) throw tooLarge();
    const { incoming } = context.env as HttpBindings;
    const file = await store.write(path, Readable.from(uploadLimiter.limit(uid, size, incoming)));
    return context.json({ address: addressOf(file) });
  });

  services.http.get(`${prefix}*`, async (context) => {
    const file = await store.find(pathIn(context));
    if (!file || file.token !== context.req.query('token')) throw new ServiceError('missing', 'File not found.');
    const { incoming, outgoing } = context.env as HttpBindings;
    await sendFile(file, store.contentOf(file), incoming, outgoing);
    return RESPONSE_ALREADY_SENT;
  });

  return {
    files: {
      put: async (path, content, type) => addressOf(await store.write(path, Readable.from([content]), type)),
      exists: async (path) => (await store.find(path)) !== undefined,
      list: async (page) => (await store.list(page)).map((file) => ({ ...file, address: addressOf(file) })),
      remove: store.remove,
    },
  };
};

/**
 * Returns a file's address. It has no host, so it works under every address of this machine. `v` changes when the file
 * is replaced, so that browsers do not show the old content from their cache.
 */
function addressOf({ path, content, token }: StoredFile): string {
  return `${prefix}${encodeURIComponent(path)}?v=${content.slice(0, 8)}&token=${token}`;
}

function pathIn(context: Context): string {
  let path: string;
  try {
    path = decodeURIComponent(new URL(context.req.url).pathname.slice(prefix.length));
  } catch {
    throw new ServiceError('invalid', 'This is not a valid path for a file.');
  }
  checkPath(path);
  return path;
}

function ownerOf(path: string, { uid }: Caller): string {
  const [folder, owner, ...name] = path.split('/');
  if (!ownedFolders.includes(folder ?? '') || !uid || owner !== uid || name.length === 0)
    throw new ServiceError('refused', 'You can only upload files to your own folder.');
  return uid;
}
