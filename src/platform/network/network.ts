import NetInfo, { type NetInfoState } from '@react-native-community/netinfo';
import { Platform } from 'react-native';

export type NetworkState = {
  connected: boolean | null;
  reachable: boolean | null;
  type: string;
  expensive: boolean;
};

type Listener = (state: NetworkState) => void;

const stateOf = (state: NetInfoState): NetworkState => ({
  connected: state.isConnected,
  reachable: state.isInternetReachable ?? null,
  type: state.type,
  expensive: state.details?.isConnectionExpensive === true,
});

type Subscription = { listener: Listener; unsubscribe: () => void };
const subscriptions = new Set<Subscription>();

const listen = (listener: Listener) => NetInfo.addEventListener((state) => listener(stateOf(state)));

if (Platform.OS === 'web') {
  // Some browsers report a lost network only by these events, which the library ignores.
  for (const eventName of ['online', 'offline']) window.addEventListener(eventName, () => NetInfo.refresh());
}

export const network = {
  /** Replaces the device's own test: `reachable` then means that `statusUrl` answers with status 200. */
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
    // `NetInfo.configure` removes all listeners.
    for (const subscription of subscriptions) subscription.unsubscribe = listen(subscription.listener);
  },

  current: async (): Promise<NetworkState> => stateOf(await NetInfo.fetch()),

  subscribe(listener: Listener): () => void {
    const subscription: Subscription = { listener, unsubscribe: listen(listener) };
    subscriptions.add(subscription);
    return () => {
      subscriptions.delete(subscription);
      subscription.unsubscribe();
    };
  },
};
