import NetInfo, { type NetInfoState } from '@react-native-community/netinfo';
import { Platform } from 'react-native';

export type NetworkState = {
  connected: boolean | null;
  reachable: boolean | null;
  /** "wifi", "cellular", "none" etc. */
  type: string;
  /** Whether the connection is metered, as far as the device knows. */
  expensive: boolean;
};

type Listener = (state: NetworkState) => void;

const stateOf = (state: NetInfoState): NetworkState => ({
  connected: state.isConnected,
  reachable: state.isInternetReachable ?? null,
  type: state.type,
  expensive: state.details?.isConnectionExpensive === true,
});

type Subscription = { listener: Listener; end: () => void };
const subscriptions = new Set<Subscription>();

const listen = (listener: Listener) => NetInfo.addEventListener((state) => listener(stateOf(state)));

if (Platform.OS === 'web') {
  // Some browsers report a lost network only by these events, to which the library doesn't listen.
  for (const change of ['online', 'offline']) window.addEventListener(change, () => NetInfo.refresh());
}

export const network = {
  /** From now on, `reachable` means that this URL answers with status 200. Before, the device decides. */
  configure({ statusUrl }: { statusUrl: string }) {
    NetInfo.configure({
      reachabilityUrl: statusUrl,
      reachabilityMethod: 'GET',
      reachabilityTest: async (answer) => answer.status === 200,
      reachabilityRequestTimeout: 8_000,
      reachabilityLongTimeout: 60_000,
      reachabilityShortTimeout: 5_000,
      reachabilityShouldRun: () => true,
      useNativeReachability: false,
    });
    // Configuring the library removes its listeners.
    for (const subscription of subscriptions) subscription.end = listen(subscription.listener);
  },

  current: async (): Promise<NetworkState> => stateOf(await NetInfo.fetch()),

  /** Calls the listener with the current state, too, shortly after subscribing. */
  subscribe(listener: Listener): () => void {
    const subscription: Subscription = { listener, end: listen(listener) };
    subscriptions.add(subscription);
    return () => {
      subscriptions.delete(subscription);
      subscription.end();
    };
  },
};
