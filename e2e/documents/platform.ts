// Modules used by the test page.

export { documents } from '#platform/documents.ts';
export { identity } from '#platform/identity.ts';
