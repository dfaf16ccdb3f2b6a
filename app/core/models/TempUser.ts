import { isStoredMap, Timestamp } from '#wire/values.ts';
import { ProcessType, ProfileType } from './enumerations.ts';
import { custom, integer, text } from './fields.ts';
import { record } from './record.ts';

/** One of the given names. It is stored with its type as a prefix, such as "ProcessType.login". */
const oneOfType = <const Name extends string>(key: string, type: string, names: readonly Name[]) =>
  custom<Name>(
    key,
    (stored) => names.find((name) => `${type}.${name}` === stored),
    (name) => `${type}.${name}`,
  );

/** An unfinished sign-in by phone number, as stored in the browser. */
export class TempUser extends record({
  processType: oneOfType('processType', 'ProcessType', ProcessType).or('login'),
  phoneNumber: text('phoneNumber'),
  verificationId: text('verificationId'),
  resendToken: integer('resendToken'),
  fullName: text('fullName'),
  email: text('email'),
  /** Bytes of the chosen profile picture. */
  image: custom<Uint8Array>(
    'image',
    (stored) => Uint8Array.from(stored as number[]),
    (bytes) => [...bytes],
  ),
  profileType: oneOfType('profileType', 'ProfileType', ProfileType).or('user'),
  lastTryTime: custom<Timestamp>(
    'lastTryTime',
    (stored) => Timestamp.fromMillis(stored as number),
    (moment) => moment.toMillis(),
  ).required(),
}) {
  /** Returns undefined if nothing is stored or the stored value cannot be read. */
  static fromPreference(json: string | undefined): TempUser | undefined {
    try {
      const map = JSON.parse(json ?? 'null');
      return isStoredMap(map) ? TempUser.fromMap(map) : undefined;
    } catch {
      return undefined;
    }
  }
}
