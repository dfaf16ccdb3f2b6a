import type { Write } from '#wire/documents.ts';
import { FirestorePath } from '../data/FirestorePath.ts';
import type { AppProviderUser } from '../models/AppProviderUser.ts';

/** Goes along with a national number: the services take it only from whoever has signed on with it. */
export const proofOf = ({ uid, signOnSignature: signature }: AppProviderUser): Write[] =>
  uid && signature ? [{ kind: 'replace', path: FirestorePath.signOnProof(uid), data: { signature } }] : [];
