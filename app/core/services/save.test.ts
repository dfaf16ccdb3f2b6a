import { beforeEach, expect, test, vi } from 'vitest';
import { ServiceError } from '#wire/documents.ts';
import { AuthService } from '../data/AuthService.ts';
import { tr } from '../localization/tr.ts';
import { navigateRemoveUntil, openSheet, stack } from '../navigation/navigation.ts';
import { FeedbackService } from './FeedbackService.tsx';
import { save } from './save.tsx';

const openKinds = () => stack.openEntries.map(({ kind }) => kind);

beforeEach(() => {
  navigateRemoveUntil('a form');
});

test('reports success after saving, when the overlay is closed, and ignores a second tap while saving', async () => {
  let finish = (_number: string) => {};
  const writes: string[] = [];
  const savedCalls: unknown[] = [];
  const write = () => {
    writes.push('ticket');
    return new Promise<string>((resolve) => {
      finish = resolve;
    });
  };
  const onSaved = (number: string) => savedCalls.push(number, ...openKinds());

  const first = save(write, { onSaved });
  expect(await save(write, { onSaved })).toBe(false);
  expect([openKinds(), writes, savedCalls]).toEqual([['screen', 'overlay'], ['ticket'], []]);

  finish('T7');
  expect(await first).toBe(true);
  expect(savedCalls).toEqual(['T7', 'screen']);
});

test.each([
  ['throws', () => Promise.reject(new Error('refused'))],
  ['returns false', async () => false],
])('an action that %s keeps the form open below a message, and can be retried', async (_how, write) => {
  const savedCalls: unknown[] = [];
  const form = stack.top;
  form?.markAsForm();
  form?.markTouched();
  expect(await save(write, { onSaved: () => savedCalls.push('saved') })).toBe(false);
  expect([openKinds(), savedCalls, form?.hasUnsavedInput]).toEqual([['screen', 'dialog'], [], true]);

  stack.top?.close();
  expect(await save(async () => 'done')).toBe(true);
  expect(form?.hasUnsavedInput).toBe(false);
});

test('the text of an error code is shown even if the form has its own message for failures', async () => {
  const showMessage = vi.spyOn(FeedbackService.instance, 'showMessage');
  const onFailed = vi.fn();
  await save(() => Promise.reject(new ServiceError('upload-limit', '')), { onFailed });
  await save(() => Promise.reject(new ServiceError('refused', '')), { onFailed });
  expect(showMessage.mock.calls).toMatchObject([[{ title: tr('upload_limit_reached') }]]);
  expect(onFailed).toHaveBeenCalledOnce();
});

test('a form opened by one user cannot be saved by another, unless guests can use the page too', async () => {
  const signedIn = vi.spyOn(AuthService.instance, 'currentUserUid').mockReturnValue('sara');
  navigateRemoveUntil('a page');
  const sheet = openSheet('a rating');
  const senders: unknown[] = [];
  const send = async () => senders.push(AuthService.instance.currentUserUid());
  await save(send);
  signedIn.mockReturnValue('omar');
  expect([await save(send), openKinds(), senders]).toEqual([false, ['screen', 'sheet', 'dialog'], ['sara']]);

  stack.top?.close();
  sheet.close();
  await save(send);
  expect(senders).toEqual(['sara', 'omar']);
  signedIn.mockRestore();
});
