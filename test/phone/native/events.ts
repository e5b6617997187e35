/** Modules that scripts register for calls from the native side. */
const callable = new Map<string, () => unknown>();

export const signOn = (name: string, make: () => unknown) => void callable.set(name, make);
export const signedOn = (name: string) => callable.get(name)?.();

type Emitter = { emit(name: string, data: unknown): void };

export const emit = (name: string, data: unknown) =>
  (signedOn('RCTDeviceEventEmitter') as Emitter | undefined)?.emit(name, data);
