import type { Declarations } from '../declarations/declarations';
import type { Hardware } from '../hardware';

export type Trouble = 'late' | 'refused' | 'never';

/** Gets the declared parameters. */
export type Answer = (...given: readonly never[]) => unknown;

export type DeviceSettings = {
  language: string;
  scheme: 'light' | 'dark';
  /** The deep link that opened the app. */
  link: string | null;
  /** Results set by a test, by names such as `ExpoCamera.takePicture`. */
  answers: ReadonlyMap<string, Answer>;
  /** The failure or delay with which the call of a system function ends. */
  troubleOf(name: string): Trouble | null;
  /** The `extra` of the app's config. */
  extra: Readonly<Record<string, unknown>>;
  /** The worklet libraries compare these with the versions of their scripts. */
  versions: { worklets: string; reanimated: string; reactNative: object };
};

export type Given = { hardware: Hardware; declarations: Declarations; device: DeviceSettings };

/** Put into the realm before any script runs. */
export const { hardware, declarations, device }: Given = Reflect.get(globalThis, 'given');
