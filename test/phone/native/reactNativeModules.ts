import { fault } from './faults';
import { type Behaviour, declaredFunctions } from './functions';
import { declarations } from './given';
import { reactNativeBehaviours } from './reactNativeBehaviours';

function createModule(name: string): Behaviour | null {
  const declared = declarations.reactNative[name];
  const behaviour = reactNativeBehaviours[name];
  if (behaviour === null || (!declared && !behaviour)) return null;
  const module = { ...behaviour, ...declaredFunctions(name, declared ?? {}, behaviour ?? {}, true) };
  // React Native's event emitter needs both functions.
  if ('addListener' in module !== 'removeListeners' in module)
    fault('module', `${name} can't be listened to`);
  return module;
}

const modules = new Map<string, Behaviour | null>();

export function reactNativeModule(name: string): Behaviour | null {
  const module = modules.get(name) ?? createModule(name);
  modules.set(name, module);
  return module;
}
