import { createEvent } from '@/lib/event';
import type * as Device from '@/platform/network/network';

export type { NetworkState } from '@/platform/network/network';

let state: Device.NetworkState = { connected: true, reachable: true, type: 'wifi', expensive: false };
let statusUrl: string | null = null;
const changes = createEvent<[Device.NetworkState]>();

export const network: typeof Device.network = {
  configure(options) {
    statusUrl = options.statusUrl;
  },
  current: async () => state,
  subscribe(listener) {
    listener(state);
    return changes.subscribe(listener);
  },
};

export function setNetwork(next: Partial<Device.NetworkState>) {
  state = { ...state, ...next };
  changes.emit(state);
}

/** The address that "reachable" asks, once configured. */
export const networkStatusUrl = () => statusUrl;
