import { createEvent } from '@/lib/event';
import type * as Device from '@/platform/network/network';

export type { NetworkState } from '@/platform/network/network';

let state: Device.NetworkState = { connected: true, reachable: true, type: 'wifi', expensive: false };
const changes = createEvent<[Device.NetworkState]>();

export const network: typeof Device.network = {
  configure() {},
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
