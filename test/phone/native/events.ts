/** Modules that scripts register for calls from the native side. */
const callable = new Map<string, () => unknown>();

export const registerCallable = (name: string, make: () => unknown) => void callable.set(name, make);
export const callableModule = (name: string) => callable.get(name)?.();

type Emitter = { emit(name: string, data: unknown): void };

export const emit = (name: string, data: unknown) =>
  (callableModule('RCTDeviceEventEmitter') as Emitter | undefined)?.emit(name, data);
