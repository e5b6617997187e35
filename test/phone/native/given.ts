import type { Declarations } from '../declarations/declarations';
import type { Hardware } from '../hardware';

export type Trouble = 'late' | 'refused' | 'never';

/** Takes what its declaration says. */
export type Answer = (...given: readonly never[]) => unknown;

export type DeviceSettings = {
  language: string;
  scheme: 'light' | 'dark';
  /** The address that opened the app. */
  link: string | null;
  /** What functions of the system answer in place of their own, by names as `ExpoCamera.takePicture`. */
  answers: ReadonlyMap<string, Answer>;
  /** How a call of the system's function ends when all isn't well. */
  troubleOf(name: string): Trouble | null;
  /** What the build wrote into the app. */
  extra: Readonly<Record<string, unknown>>;
  /** The worklet libraries compare their native part with their scripts. */
  versions: { worklets: string; reanimated: string; reactNative: object };
};

export type Given = { hardware: Hardware; declarations: Declarations; device: DeviceSettings };

/** Lies in the realm before anything runs there. */
export const { hardware, declarations, device }: Given = Reflect.get(globalThis, 'given');
