import NetInfo, { type NetInfoState } from '@react-native-community/netinfo';
import { Platform } from 'react-native';

export type NetworkState = {
  connected: boolean | null;
  reachable: boolean | null;
  /** "wifi", "cellular", "none", … */
  type: string;
  /** Data costs money here, as far as the device knows. */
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
  // Not every browser reports a lost network as a change of the connection, which the library waits for.
  for (const change of ['online', 'offline']) window.addEventListener(change, () => NetInfo.refresh());
}

export const network = {
  /** From now on "reachable" means that this address answers 200. Until then the device's own word counts. */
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
    // The library forgets its listeners when it is configured.
    for (const subscription of subscriptions) subscription.end = listen(subscription.listener);
  },

  current: async (): Promise<NetworkState> => stateOf(await NetInfo.fetch()),

  /** Tells the present state soon, then every change. */
  subscribe(listener: Listener): () => void {
    const subscription: Subscription = { listener, end: listen(listener) };
    subscriptions.add(subscription);
    return () => {
      subscriptions.delete(subscription);
      subscription.end();
    };
  },
};
