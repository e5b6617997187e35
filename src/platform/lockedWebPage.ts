import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

/** What a page gets only when it is given. There is more that no page gets: files, the location, windows. */
export type WebPageRights = {
  scripts?: boolean;
  /** Storage, cache and cookies of its own. */
  storage?: boolean;
  cookiesOfOtherSites?: boolean;
  /** Sound and video that start by themselves. */
  autoplay?: boolean;
};

export type LockedWebViewHandle = {
  /** Gives a text to the page as a "message" event of its window, unless another site is shown by now. */
  send(text: string): void;
};

export type LockedWebViewProps = {
  ref?: Ref<LockedWebViewHandle>;
  url: string;
  rights?: WebPageRights;
  /**
   * Asked before the page goes anywhere else. Browsers can't ask: there, look at the origin of messages.
   */
  mayOpen: (url: string) => boolean;
  /** What the page posts. Pages are outsiders: look at the origin, then at the shape of the text. */
  onMessage?: (text: string, origin: string) => void;
  onLoad?: () => void;
  /** The page can't be reached, answered with an error, crashed, or went where it must not. */
  onError?: () => void;
  style?: StyleProp<ViewStyle>;
};

/** "null" for an address without one. */
export function originOf(url: string): string {
  try {
    return new URL(url).origin;
  } catch {
    return 'null';
  }
}
