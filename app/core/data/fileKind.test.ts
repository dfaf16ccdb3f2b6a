import { expect, test } from 'vitest';
import { fileKind } from './fileKind.ts';

test.each([
  ['photo.jpg', 'image/jpeg', 'picture'],
  ['photo.JPG', '', 'picture'],
  ['IMG_0012.HEIC', 'application/octet-stream', 'picture'],
  ['no name to go by', 'image/png', 'picture'],
  ['walk.MOV', '', 'video'],
  ['picture.png', 'video/mp4', 'video'],
  ['plan.pdf', 'application/pdf', 'other'],
  ['photo.jpg.zip', '', 'other'],
  ['jpg', '', 'other'],
])('fileKind of %s with the media type "%s" is %s', (name, type, kind) => {
  expect(fileKind({ name, type })).toBe(kind);
});
