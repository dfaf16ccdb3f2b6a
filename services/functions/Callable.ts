import type { Json } from '#wire/encoding.ts';
import type { Services } from '../Services.ts';

/** An id is one piece of a path. What is of the kind "anything" may be missing too: the function judges it itself. */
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

/** A function that the app calls by its name. */
export type Callable<Taken extends Takes = Takes, SignedIn extends boolean = boolean> = {
  name: string;
  region: string;
  /** Guests get a clear error when this is true. */
  signedIn: SignedIn;
  /** The values that must be there, and their kinds. */
  takes: Taken;
  run(services: Services, call: Call<Taken, SignedIn>): Promise<Json>;
};

type Call<Taken extends Takes, SignedIn extends boolean> = {
  /** Who calls. */
  uid: SignedIn extends true ? string : string | undefined;
  /** From which address, where that is known. */
  sender?: string | undefined;
  given: Given<Taken>;
};

/** Lets `run` know the kinds of what is given. */
export const callable = <const Taken extends Takes, const SignedIn extends boolean>(
  definition: Callable<Taken, SignedIn>,
) => definition as Callable;
