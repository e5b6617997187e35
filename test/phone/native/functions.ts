import type { FunctionDeclaration, FunctionDeclarations } from '../declarations/declarations';
import { fault } from './faults';
import { fits, inWords } from './fits';

/** Takes what its declaration says. */
type Answer = (...given: readonly never[]) => unknown;
/** What a module does by itself; everything else that is declared answers with nothing. */
export type Behaviour = Readonly<Record<string, unknown>>;

const called = new Map<string, number>();
const chosen = new Map<string, Answer>();

/** How often each function was called. */
export const callsOf = (name: string) => called.get(name) ?? 0;

/** Tests live in another world: what they say becomes a value of this one. */
const ownValue = (value: unknown) => (value === undefined ? value : JSON.parse(JSON.stringify(value)));

/** From now on the function, as `ExpoCamera.takePicture`, answers so. */
export const answer = (name: string, say: (...given: readonly never[]) => unknown) =>
  void chosen.set(name, (...given) => ownValue(say(...given)));

function check(
  name: string,
  params: FunctionDeclaration['params'],
  given: readonly unknown[],
  isExact: boolean,
) {
  if (!params) return;
  if (isExact ? given.length !== params.length : given.length > params.length)
    return fault('arguments', `${name} takes ${params.length}: ${inWords(given)}`);
  const wrong = params.findIndex((param, place) => !fits(given[place], param));
  if (wrong >= 0)
    fault('arguments', `${name}, number ${wrong + 1} must be ${inWords(params[wrong])}: ${inWords(given)}`);
}

const isFunction = (value: unknown): value is Answer => typeof value === 'function';

/**
 * Functions that take only what is declared. `isExact`: the native side counts what it gets, and refuses too little.
 */
export function declaredFunctions(
  module: string,
  declared: FunctionDeclarations,
  behaviour: Behaviour,
  isExact: boolean,
): Record<string, Answer> {
  const functions: Record<string, Answer> = {};
  for (const [key, { params, isAsync, answer: nothing }] of Object.entries(declared)) {
    const name = `${module}.${key}`;
    functions[key] = function (this: unknown, ...given: readonly never[]) {
      called.set(name, callsOf(name) + 1);
      check(name, params, given, isExact);
      const own = chosen.get(name) ?? behaviour[key];
      const act = () => (isFunction(own) ? Reflect.apply(own, this, given) : nothing);
      return isAsync ? Promise.resolve().then(act) : act();
    };
  }
  return functions;
}
