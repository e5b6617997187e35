import type { ClassDeclaration } from '../declarations/declarations';
import { expoBehaviours } from './expoBehaviours';
import { NativeModule, SharedObject } from './expoClasses';
import { fault } from './faults';
import { asText, isBadNumber } from './fits';
import { type Behaviour, declaredFunctions } from './functions';
import { declarations } from './given';

/** A shared-object class whose functions check their parameters, and whose properties keep their values. */
function createClass(name: string, { functions, properties }: ClassDeclaration) {
  const made = class extends SharedObject {};
  Object.assign(made.prototype, declaredFunctions(name, functions, expoBehaviours[name] ?? {}, false));
  for (const property of properties) {
    const values = new WeakMap<object, unknown>();
    Object.defineProperty(made.prototype, property, {
      get(this: object) {
        return values.get(this) ?? null;
      },
      set(this: object, value: unknown) {
        if (isBadNumber(value)) fault('arguments', `${name}.${property} = ${asText(value)}`);
        values.set(this, value);
      },
    });
  }
  return made;
}

function createModule(name: string) {
  const declared = declarations.expo[name];
  const behaviour: Behaviour | null | undefined = expoBehaviours[name];
  if (behaviour === null || (!declared && !behaviour)) return undefined;
  const { functions = {}, properties = [], classes = {} } = declared ?? {};
  const module = new NativeModule();
  Object.assign(
    module,
    { __expo_module_name__: name },
    Object.fromEntries(properties.map((property) => [property, null])),
    Object.fromEntries(Object.entries(classes).map(([own, about]) => [own, createClass(own, about)])),
    behaviour,
    declaredFunctions(name, functions, behaviour ?? {}, false),
  );
  return module;
}

const modules = new Map<string, NativeModule | undefined>();

/** Has exactly the functions that the module's Kotlin declares. */
export function expoModule(name: string): NativeModule | undefined {
  if (!modules.has(name)) modules.set(name, createModule(name));
  return modules.get(name);
}
