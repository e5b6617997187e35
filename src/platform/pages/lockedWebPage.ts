import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { parseUrl } from '@/lib/parseUrl';

/**
 * Capabilities that a page has only if they are granted. No page can ever read files or the location, or open
 * windows.
 */
type WebPageRights = {
  /** A storage, cache and cookies of its own. */
  storage?: boolean;
  cookiesOfOtherSites?: boolean;
  autoplay?: boolean;
  /** The user is asked as well. */
  cameraAndMicrophone?: boolean;
  /** Lets a file:// page show pictures from this device. */
  localPictures?: boolean;
};

export type LockedWebViewHandle = {
  /** Sends the page a "message" event, unless it has navigated to another origin. */
  send(message: string | Readonly<Record<string, unknown>>): void;
  /** Runs a script in the page. It must not contain any text from outside. Does nothing in browsers. */
  run(script: string): void;
};

export type LockedWebViewProps = {
  ref?: Ref<LockedWebViewHandle>;
  url: string;
  /** The page's HTML, if it shouldn't be fetched. It runs with the origin of `url`. */
  html?: string;
  /** Loads the page in an iframe, which some pages, such as maps, require. */
  framed?: boolean;
  /** Pages with different names share no storage or cookies, even if they belong to the same site. */
  storageProfile?: string;
  /** Turns scrolling off, for a page that is shown in full height. */
  still?: boolean;
  /** Lets gestures around the page work, too, such as those of a scrolling list. */
  sharesTouches?: boolean;
  unzoomable?: boolean;
  /** Whether the back button first goes back in the page's history. */
  goesBack?: boolean;
  rights?: WebPageRights;
  /** Runs before the page's own scripts. Ignored in browsers. */
  startScript?: string;
  /**
   * Decides whether the page or a frame in it may open an address. Not called in browsers, where frames can't
   * leave our sites.
   */
  mayOpen: (url: string, isTopFrame: boolean, isClick: boolean) => boolean;
  /** Called with the page's current address and title. */
  onNavigate?: (url: string, title: string) => void;
  /** Called with messages from the page. Check the origin and validate the text: any page can post anything. */
  onMessage?: (text: string, origin: string) => void;
  /** Called when the page starts to load, also after a reload. */
  onStart?: () => void;
  onLoad?: () => void;
  /** Called when the page can't be loaded or has crashed. `status` is that of an HTTP error. */
  onError?: (status?: number) => void;
  style?: StyleProp<ViewStyle>;
};

/** The origin as pages see it: "null" if the address has none. */
export const originOf = (url: string): string =>
  url.startsWith('file:') ? 'file://' : (parseUrl(url)?.origin ?? 'null');

export const framePage = (url: string): string =>
  `<!doctype html><meta name="viewport" content="width=device-width,initial-scale=1,maximum-scale=1">
<style>html,body{margin:0;height:100%;overflow:hidden}iframe{display:block;border:0;width:100%;height:100%}</style>
<iframe src="${url.replaceAll('&', '&amp;').replaceAll('"', '&quot;')}" allowfullscreen></iframe>`;
