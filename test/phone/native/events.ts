/** Parts of React Native that the native side calls: they sign on while its scripts start. */
const callable = new Map<string, () => unknown>();

export const signOn = (name: string, make: () => unknown) => void callable.set(name, make);
export const signedOn = (name: string) => callable.get(name)?.();

type Emitter = { emit(name: string, data: unknown): void };

/** Tells the scripts what happened on the device. */
export const emit = (name: string, data: unknown) =>
  (signedOn('RCTDeviceEventEmitter') as Emitter | undefined)?.emit(name, data);
