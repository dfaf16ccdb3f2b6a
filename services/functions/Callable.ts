import type { Json } from '#wire/encoding.ts';
import type { Services } from '../Services.ts';

/**
 * The types that an argument can have. An `id` is a single segment of a path. An argument of the type `any` may be
 * missing, because the function checks it itself.
 */
export type ArgumentTypes = {
  text: string;
  id: string;
  number: number;
  boolean: boolean;
  any: Json | undefined;
};
type ParameterTypes = Record<string, keyof ArgumentTypes>;
export type ArgumentsOf<Types extends ParameterTypes> = { [Key in keyof Types]: ArgumentTypes[Types[Key]] };

/** A function that the app can call by its name. */
export type Callable<Types extends ParameterTypes = ParameterTypes, SignedIn extends boolean = boolean> = {
  name: string;
  region: string;
  /** Whether only signed-in users can call the function. Guests get an error. */
  requiresSignIn: SignedIn;
  /** The required arguments and their types. */
  parameters: Types;
  run(services: Services, call: Call<Types, SignedIn>): Promise<Json>;
};

type Call<Types extends ParameterTypes, SignedIn extends boolean> = {
  /** The caller. Undefined for guests. */
  uid: SignedIn extends true ? string : string | undefined;
  /** The caller's network address, if it is known. */
  sender?: string | undefined;
  args: ArgumentsOf<Types>;
};

/** Derives the types of the arguments of `run` from `parameters`. */
export const callable = <const Types extends ParameterTypes, const SignedIn extends boolean>(
  definition: Callable<Types, SignedIn>,
) => definition as Callable;
