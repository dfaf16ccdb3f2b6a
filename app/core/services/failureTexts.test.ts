import { expect, test } from 'vitest';
import { type ErrorJson, hasErrorCode, ServiceError } from '#wire/documents.ts';
import { failureTexts } from './failureTexts.ts';

test.each([
  ['with a known reason', { code: 'refused', reason: 'order-taken' }, 'order_is_taken', 'refused'],
  ['from an older version of the services', { code: 'refused' }, 'something_wrong', 'refused'],
  ['with a reason of a newer version', { code: 'refused', reason: 'new' }, 'something_wrong', 'refused'],
  ['with a code of a newer version', { code: 'new', reason: 'newer' }, 'something_wrong', 'failed'],
] as const)('an error %s has a text and a known code', (_, sent, title, code) => {
  const error = ServiceError.fromJSON({ ...sent, message: '' } as ErrorJson);
  expect([failureTexts(error).title, hasErrorCode(error, code)]).toEqual([title, true]);
});
