import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { parseUrl } from '@/lib/parseUrl';

/** What a page gets only when it is given. There is more that no page gets: files, the location, windows. */
export type WebPageRights = {
  /** Storage, cache and cookies of its own. */
  storage?: boolean;
  cookiesOfOtherSites?: boolean;
  /** Sound and video that start by themselves. */
  autoplay?: boolean;
  /** The user is still asked. */
  cameraAndMicrophone?: boolean;
  /** Pictures that lie on this device: only for a page that lies there too. */
  localPictures?: boolean;
};

export type LockedWebViewHandle = {
  /** Gives the page a "message" event, unless another site is shown by now. */
  send(message: string | Readonly<Record<string, unknown>>): void;
  /** Runs a fixed script of ours: nothing from outside may be in it. Browsers can't, so the page has to do without. */
  run(script: string): void;
};

export type LockedWebViewProps = {
  ref?: Ref<LockedWebViewHandle>;
  url: string;
  /** The page itself, when it is not to be fetched. It counts as one of the address. */
  html?: string;
  /** The page shows only inside a frame of another one, as maps do. */
  framed?: boolean;
  /** By this name, its storage and cookies are kept apart from those of other pages of the same site. */
  keptApartAs?: string;
  /** It has its full size: it doesn't scroll by itself. */
  still?: boolean;
  /** Fingers on it may also mean what lies around: a list that scrolls, or a view that enlarges the page itself. */
  sharesTouches?: boolean;
  /** Two fingers leave its size alone. */
  unzoomable?: boolean;
  /** The phone's Back leads through the history of the page first. */
  goesBack?: boolean;
  rights?: WebPageRights;
  /** Runs before anything of the page does. Browsers run none. */
  startScript?: string;
  /** Asked before the page, or a frame in it, goes anywhere else. Browsers don't ask: their frames stay on our sites. */
  mayOpen: (url: string, isTopFrame: boolean, isClick: boolean) => boolean;
  /** Where the page has got to, and what it calls itself. */
  onPlace?: (url: string, title: string) => void;
  /** What the page posts. Pages are outsiders: look at the origin, then at the shape of the text. */
  onMessage?: (text: string, origin: string) => void;
  /** The page begins, also when it loads itself anew. */
  onStart?: () => void;
  onLoad?: () => void;
  /** The page can't be reached, or crashed. `status`: the server answered with an error. */
  onError?: (status?: number) => void;
  style?: StyleProp<ViewStyle>;
};

/** As pages themselves name it: "null" for an address without one. */
export const originOf = (url: string): string =>
  url.startsWith('file:') ? 'file://' : (parseUrl(url)?.origin ?? 'null');

/** A page that holds nothing but a frame with another one. */
export const framePage = (url: string): string =>
  `<!doctype html><meta name="viewport" content="width=device-width,initial-scale=1,maximum-scale=1">
<style>html,body{margin:0;height:100%;overflow:hidden}iframe{display:block;border:0;width:100%;height:100%}</style>
<iframe src="${url.replaceAll('&', '&amp;').replaceAll('"', '&quot;')}" allowfullscreen></iframe>`;
