// What the trial pages call.

export { documents } from '#platform/documents.ts';
export { identity } from '#platform/identity.ts';
