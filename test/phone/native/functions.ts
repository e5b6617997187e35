import type { FunctionDeclaration, FunctionDeclarations } from '../declarations/declarations';
import { fault } from './faults';
import { asText, fits } from './fits';
import type { Answer } from './given';
import { device } from './given';
import { checkManifest } from './manifest';
import { withTrouble } from './trouble';

/** Results of a module's functions; all other declared functions return nothing. */
export type Behaviour = Readonly<Record<string, unknown>>;

const called = new Map<string, number>();

export const callsOf = (name: string) => called.get(name) ?? 0;

const isComing = (value: unknown): value is PromiseLike<unknown> =>
  typeof Reflect.get(Object(value), 'then') === 'function';

/** Tests run in another JavaScript realm: their arrays and promises are copied into this one. */
const ownValue = (value: unknown): unknown => {
  if (isComing(value)) return new Promise((resolve, reject) => value.then(ownValue).then(resolve, reject));
  return value === undefined ? value : JSON.parse(JSON.stringify(value));
};

const chosenAnswer = (name: string) => {
  const say = device.answers.get(name);
  return say && ((...given: readonly never[]) => ownValue(say(...given)));
};

function check(
  name: string,
  params: FunctionDeclaration['params'],
  given: readonly unknown[],
  isExact: boolean,
) {
  if (!params) return;
  if (isExact ? given.length !== params.length : given.length > params.length)
    return fault('arguments', `${name} takes ${params.length}: ${asText(given)}`);
  const wrong = params.findIndex((param, place) => !fits(given[place], param));
  if (wrong >= 0)
    fault('arguments', `${name}, number ${wrong + 1} must be ${params[wrong]?.kind}: ${asText(given)}`);
}

const isFunction = (value: unknown): value is Answer => typeof value === 'function';

/** Functions that check their parameters. `isExact`: missing parameters are refused, too. */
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
      checkManifest(name);
      const own = chosenAnswer(name) ?? behaviour[key];
      const act = () => (isFunction(own) ? Reflect.apply(own, this, given) : nothing);
      return isAsync ? withTrouble(name, act) : act();
    };
  }
  return functions;
}
