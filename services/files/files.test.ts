import { beforeAll, expect, test } from 'vitest';
import { serviceAddress } from '#platform/address.ts';
import { uploadFile } from '#platform/files.ts';
import { identity } from '#platform/identity.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { maxFileBytes } from '#wire/files.ts';

const person = uniqueId('uploader');
const other = uniqueId('other');

beforeAll(() => signInAs(person));

const upload = (path: string, content: string) => uploadFile(path, new Blob([Buffer.from(content, 'latin1')]));
const read = (address: string, headers?: HeadersInit) => fetch(serviceAddress(address), { headers });

test.each([
  ['into the folder of another user', `users/${other}/1.jpg`, 'refused'],
  ['into the listings of another user', `listings/${other}/campaign/1`, 'refused'],
  ['outside of all user folders', `blog_news/${person}/1`, 'refused'],
  ['to the path of a folder', `users/${person}`, 'refused'],
  ['with ".." in its path', `users/${person}/../${other}/1.jpg`, 'invalid'],
  ['with an empty segment in its path', `users/${person}//1.jpg`, 'invalid'],
  ['with a control character in its path', `users/${person}/1\n.jpg`, 'invalid'],
])('an upload %s is refused', async (_, path, code) => {
  const { files } = await servicesForTests();
  await expect(upload(path, 'x')).rejects.toMatchObject({ code });
  expect(await files.exists(path)).toBe(false);
});

test.each([
  ['a guest', undefined, 403],
  ['a forged token', 'Bearer x.y.z', 401],
])('an upload by %s is refused', async (_, authorization, status) => {
  const headers = authorization ? { authorization } : undefined;
  const path = encodeURIComponent(`users/${person}/1`);
  const answer = await fetch(serviceAddress(`/services/files/o/${path}`), { method: 'PUT', body: 'x', headers });
  expect(answer.status).toBe(status);
});

test('an endless upload is aborted with a clear error and leaves no file behind', async () => {
  const path = `users/${person}/endless`;
  const piece = new Uint8Array(4 * 1024 * 1024);
  const answer = await fetch(serviceAddress(`/services/files/o/${encodeURIComponent(path)}`), {
    method: 'PUT',
    headers: { authorization: `Bearer ${await identity.token()}` },
    body: new ReadableStream({ pull: (controller) => controller.enqueue(piece) }),
    duplex: 'half',
  } as RequestInit);
  expect(answer.status).toBe(413);
  expect(await answer.json()).toMatchObject({ code: 'too-large', message: expect.stringContaining('200 MB') });
  expect(await (await servicesForTests()).files.exists(path)).toBe(false);
});

test('the app does not start to upload a file that is too large', async () => {
  const file = { size: maxFileBytes + 1 } as Blob;
  await expect(uploadFile(`users/${person}/film`, file)).rejects.toMatchObject({ code: 'too-large' });
});

test.each([
  ['photo', '\xff\xd8\xff\xe0\0\x10JFIF', 'image/jpeg', 'opens'],
  ['picture.html', '\x89PNG\r\n\x1a\n\0\0', 'image/png', 'opens'],
  ['picture', 'RIFF\x24\0\0\0WEBPVP8 ', 'image/webp', 'opens'],
  ['film', '\0\0\0\x20ftypisom\0\0\x02\0', 'video/mp4', 'opens'],
  ['film of an iPhone', '\0\0\0\x14ftypqt  \0\0\0\0', 'video/quicktime', 'opens'],
  ['voice', 'RIFF\x24\0\0\0WAVEfmt ', 'audio/wav', 'opens'],
  ['sound', 'ID3\x04\0\0', 'audio/mpeg', 'opens'],
  ['plan', '%PDF-1.7', 'application/pdf', 'opens'],
  [
    'icon',
    '<?xml version="1.0"?><!-- a --><svg xmlns="http://www.w3.org/2000/svg"/>',
    'image/svg+xml',
    'is downloaded',
  ],
  ['photo.jpg', '<!doctype html><script>alert(1)</script>', 'application/octet-stream', 'is downloaded'],
  ['notes.txt', 'BMW or a villa?', 'application/octet-stream', 'is downloaded'],
  ['nothing', '', 'application/octet-stream', 'is downloaded'],
])('%s with the content %j has the type %s and %s', async (name, content, type, happens) => {
  const answer = await read(await upload(`users/${person}/types/${name}`, content));
  expect(answer.status).toBe(200);
  expect(Buffer.from(await answer.arrayBuffer()).toString('latin1')).toBe(content);
  expect(answer.headers.get('content-type')).toBe(type);
  expect(answer.headers.get('x-content-type-options')).toBe('nosniff');
  expect(answer.headers.get('content-disposition')).toBe(happens === 'opens' ? null : 'attachment');
  // Pages of any origin can draw the file on a canvas or use it as a mask.
  expect(answer.headers.get('access-control-allow-origin')).toBe('*');
});

test.each([
  ['bytes=2-4', 206, 'bytes 2-4/10', '234'],
  ['bytes=7-', 206, 'bytes 7-9/10', '789'],
  ['bytes=-2', 206, 'bytes 8-9/10', '89'],
  ['bytes=8-99', 206, 'bytes 8-9/10', '89'],
  ['bytes=10-', 416, 'bytes */10', ''],
  ['bytes=4-2', 200, null, '0123456789'],
  ['bytes=0-1,3-4', 200, null, '0123456789'],
])('the range %s is answered with the status %i', async (range, status, contentRange, content) => {
  const answer = await read(await upload(`users/${person}/digits`, '0123456789'), { range });
  expect([answer.status, answer.headers.get('content-range'), await answer.text()]).toEqual([
    status,
    contentRange,
    content,
  ]);
});

test('a file can only be read with the token in its address, which stays valid when the file is replaced', async () => {
  const path = `users/${person}/folder/42 صورة.jpg`;
  const first = await upload(path, 'first');
  const second = await upload(path, 'second');
  expect(await (await read(first)).text()).toBe('second');
  expect(second).not.toBe(first);
  expect((await read(first.replace(/token=.{6}/, 'token=000000'))).status).toBe(404);
  expect((await read(first.replace(/&token=.*/, ''))).status).toBe(404);
});
