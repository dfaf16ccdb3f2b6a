import type { Json } from '#wire/encoding.ts';
import type { Services } from '../Services.ts';

/**
 * The kinds of arguments and their types. An `id` is a single segment of a path. An argument of the kind `anything` may
 * be missing, because the function checks it itself.
 */
export type Kinds = {
  text: string;
  id: string;
  number: number;
  truth: boolean;
  any: Json;
  anything: Json | undefined;
};
type Takes = Record<string, keyof Kinds>;
export type Given<Taken extends Takes> = { [Key in keyof Taken]: Kinds[Taken[Key]] };

/** A function that the app can call by its name. */
export type Callable<Taken extends Takes = Takes, SignedIn extends boolean = boolean> = {
  name: string;
  region: string;
  /** Whether only signed-in users can call the function. Guests get an error. */
  signedIn: SignedIn;
  /** The required arguments and their kinds. */
  takes: Taken;
  run(services: Services, call: Call<Taken, SignedIn>): Promise<Json>;
};

type Call<Taken extends Takes, SignedIn extends boolean> = {
  /** The caller. Undefined for guests. */
  uid: SignedIn extends true ? string : string | undefined;
  /** The caller's network address, if it is known. */
  sender?: string | undefined;
  given: Given<Taken>;
};

/** Derives the types of the arguments of `run` from `takes`. */
export const callable = <const Taken extends Takes, const SignedIn extends boolean>(
  definition: Callable<Taken, SignedIn>,
) => definition as Callable;
