import { createDesktop, type Desktop } from './desktop';

/** A linked computer as the world sees it. */
export type LiveComputer = {
  readonly desktop: Desktop;
  /** The owner shares the screen. */
  isShared: boolean;
  /** The system lets the app record it. */
  mayRecord: boolean;
  /** Takes calls and never answers. */
  isSilent: boolean;
  /** The assistant is in the middle of a step. */
  isBusy: boolean;
  /** Somebody controls it from afar. */
  lease: { id: string; timer: NodeJS.Timeout } | null;
};

/** The screens of the linked computers, which start anew with the service. */
export function createDesktops() {
  const known = new Map<string, LiveComputer>();
  return {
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
