/*
 * Keeps one simulated computer per device id in memory, with the switches and the lease that
 * govern remote control.
 */
import { createDesktop, type Desktop } from './desktop';

export type LiveComputer = {
  readonly desktop: Desktop;
  isShared: boolean;
  mayRecord: boolean;
  /** Receives requests but never answers. */
  isSilent: boolean;
  isBusy: boolean;
  /** Set while somebody controls the computer remotely. */
  lease: { id: string; timer: NodeJS.Timeout } | null;
};

export function createDesktops() {
  const known = new Map<string, LiveComputer>();
  return {
    // Creates the computer on first request and returns the same object afterwards, so that flags
    // set by one caller are seen by the next.
    of(deviceId: string): LiveComputer {
      const computer = known.get(deviceId) ?? {
        desktop: createDesktop(),
        isShared: true,
        mayRecord: true,
        isSilent: false,
        isBusy: false,
        lease: null,
      };
      known.set(deviceId, computer);
      return computer;
    },
    clear: () => known.clear(),
  };
}

export type Desktops = ReturnType<typeof createDesktops>;
