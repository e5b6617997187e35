import type { Declarations } from '../declarations/declarations';
import type { Hardware } from '../hardware';

export type DeviceSettings = {
  language: string;
  scheme: 'light' | 'dark';
  /** The address that opened the app. */
  link: string | null;
  /** What the build wrote into the app. */
  extra: Readonly<Record<string, unknown>>;
  /** The worklet libraries compare their native part with their scripts. */
  versions: { worklets: string; reanimated: string; reactNative: object };
};

export type Given = { hardware: Hardware; declarations: Declarations; device: DeviceSettings };

/** Lies in the realm before anything runs there. */
export const { hardware, declarations, device }: Given = Reflect.get(globalThis, 'given');
