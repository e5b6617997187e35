import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { parseUrl } from '@/lib/parseUrl';

type WebPageRights = {
  storage?: boolean;
  /** Keeps the files that the page loads for the next time. Included in `storage`. */
  cache?: boolean;
  cookiesOfOtherSites?: boolean;
  autoplay?: boolean;
  /** Lets videos and other parts of the page fill the screen. */
  fullscreen?: boolean;
  cameraAndMicrophone?: boolean;
  /** Lets a file:// page show pictures from this device. */
  localPictures?: boolean;
};

export type LockedWebViewHandle = {
  /** Fires a "message" event in the page, unless the page has navigated to another origin. */
  send(message: string | Readonly<Record<string, unknown>>): void;
  /** Never build `script` from outside text. Does nothing in browsers. */
  run(script: string): void;
};

export type LockedWebViewProps = {
  ref?: Ref<LockedWebViewHandle>;
  url: string;
  /** Shown in place of the page at `url`, with the origin of `url`. */
  html?: string;
  /** Loads the page in an iframe, which some pages, such as maps, require. */
  framed?: boolean;
  /** Pages with different profiles share no storage or cookies, even on the same site. */
  storageProfile?: string;
  scrollDisabled?: boolean;
  /** Lets surrounding gestures, such as those of a scrolling list, receive touches on the page. */
  sharesTouches?: boolean;
  zoomDisabled?: boolean;
  /** For pages that scale their own text, or whose height is fixed: ignores the system's font size. */
  fixedTextSize?: boolean;
  /** Deletes what earlier incognito pages have left. Other pages keep their cookies. */
  incognito?: boolean;
  rights?: WebPageRights;
  /** Runs before the page's own scripts. Ignored in browsers. */
  startScript?: string;
  /** Asked before the page or a frame in it opens an address, also after a redirect. In browsers only some pages ask. */
  mayOpen: (url: string, isTopFrame: boolean, isClick: boolean) => boolean;
  onNavigate?: (url: string, title: string) => void;
  /** Check the origin and validate the text: any page can send anything. */
  onMessage?: (text: string, origin: string) => void;
  onStart?: () => void;
  onLoad?: () => void;
  /**
   * `status` is the HTTP status; undefined if there was no response, the page crashed, or its address
   * redirects to one that it may not open.
   */
  onError?: (status?: number) => void;
  /** Loads the page again after Android has ended it behind other apps. By default, the view opens `url` again. */
  onEndedWhileAway?: () => void;
  style?: StyleProp<ViewStyle>;
};

/** "null" for an address without an origin, as in `MessageEvent.origin`. */
export const originOf = (url: string): string =>
  url.startsWith('file:') ? 'file://' : (parseUrl(url)?.origin ?? 'null');

/** An HTML page that shows `url` in an iframe of full size. */
export const pageWithFrame = (url: string): string =>
  `<!doctype html><meta name="viewport" content="width=device-width,initial-scale=1,maximum-scale=1">
<style>html,body{margin:0;height:100%;overflow:hidden}iframe{display:block;border:0;width:100%;height:100%}</style>
<iframe src="${url.replaceAll('&', '&amp;').replaceAll('"', '&quot;')}" allowfullscreen></iframe>`;
