import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { parseUrl } from '@/lib/parseUrl';
import { atStart } from './atStart';
import { tellingEscape } from './escapeFromFrame';
import { FILLED_FRAMES } from './filledFrames';
import { MOST_KEPT, PASSING_STORAGE } from './passingStorage';

/** What a page gets only when it is given. There is more that no page gets: files, the location, windows. */
export type WebPageRights = {
  scripts?: boolean;
  /** Storage, cache and cookies of its own. */
  storage?: boolean;
  cookiesOfOtherSites?: boolean;
  /** Sound and video that start by themselves. */
  autoplay?: boolean;
  /** For the page itself, not for frames of other sites in it. The user is still asked. */
  cameraAndMicrophone?: boolean;
  /** Pictures that lie on this device: only for a page that lies there too. */
  localPictures?: boolean;
};

export type LockedWebViewHandle = {
  /** Gives a text to the page as a "message" event of its window, unless another site is shown by now. */
  send(text: string): void;
  /** The same with a record, which the page gets as one. */
  tell(record: Readonly<Record<string, unknown>>): void;
  /** Runs a fixed script of ours: nothing from outside may be in it. Browsers can't, so the page has to do without. */
  run(script: string): void;
  /** Says something to the page inside a `textFramePage`. */
  tellInside(words: unknown): void;
};

/** To a page that has kept keys from itself: it may hear them now, and goes on where it is. */
export const KEYS_ARE_FREE = 'keys are free';

export type LockedWebViewProps = {
  ref?: Ref<LockedWebViewHandle>;
  url: string;
  /** The page itself, when it is not to be fetched. It counts as one of the address. */
  html?: string;
  /** Nothing gets out of the page, whatever it tries. It has to be given as text, and only browsers can promise that. */
  sealed?: boolean;
  /** The page shows only inside a frame of another one, as maps do. */
  framed?: boolean;
  /** It runs on our own site, but is somebody else's: browsers keep it apart, and ask where it goes. */
  fenced?: boolean;
  /** The user has made it. In browsers only such a page asks in windows above the app, which name our site. */
  own?: boolean;
  /** What a fenced page learns of its own address, which it may hand on. */
  toldAddress?: (url: string) => string;
  /** By this name, its storage and cookies are kept apart from those of other pages of the same site. */
  keptApartAs?: string;
  /**
   * Who asks, above windows that the page opens on a phone. Without it, that is the site. It also keeps passwords away
   * that were saved for our own.
   */
  asker?: string;
  /**
   * Another screen lies over it, and gets the keys. Phones see to that by themselves. Given for whatever strangers have
   * put on the web, also while it is in front.
   */
  covered?: boolean;
  /** It has its full size: it doesn't scroll by itself. */
  still?: boolean;
  /** Given as text, with nothing else there to be read: browsers scroll and copy it before somebody has touched it. */
  alone?: boolean;
  /** Fingers on it may also mean what lies around: a list that scrolls, or a view that enlarges the page itself. */
  sharesTouches?: boolean;
  /** Two fingers leave its size alone. */
  unzoomable?: boolean;
  /**
   * While it is given, no key reaches the page: whatever it does, it learns nothing that is typed. Called when the page
   * tries to take them.
   */
  onKeysWanted?: () => void;
  /** While keys are kept from the page: somebody has pressed something in it, or it took the keys to itself. */
  onPress?: () => void;
  rights?: WebPageRights;
  /** Runs before anything of the page does. */
  startScript?: string;
  /**
   * Asked before the page, or a frame in it, goes anywhere else. Browsers can't ask, but for fenced pages: there, look
   * at the origin of messages. `isTouched`: the user has just touched the page, so that it may be their wish.
   */
  mayOpen: (url: string, isTopFrame: boolean, isTouched: boolean) => boolean;
  /** Where the page has got to, and what it calls itself. */
  onPlace?: (url: string, title: string) => void;
  /** What the page posts. Pages are outsiders: look at the origin, then at the shape of the text. */
  onMessage?: (text: string, origin: string, isTouched: boolean) => void;
  /** The page begins, also when it loads itself anew. */
  onStart?: () => void;
  onLoad?: () => void;
  /** The page can't be reached, answered with an error, crashed, or went where it must not. */
  /** `status`: what the server answered in place of the page. */
  onError?: (status?: number) => void;
  /** A fenced page has led on to one that doesn't come. It is still there, with all that was typed. */
  onStepFailed?: () => void;
  /** In browsers: the last time, a fenced page has brought the app to a stop. It waits until somebody asks for it again. */
  onEndless?: () => void;
  /** In browsers: somebody's page of the web has led on to another site, which is not shown. */
  onLeft?: () => void;
  style?: StyleProp<ViewStyle>;
};

/** Strangers' pages are given as text, or may lie under other screens. */
export const isStrangers = ({ html, covered }: Pick<LockedWebViewProps, 'html' | 'covered'>) =>
  html !== undefined || covered !== undefined;

/** Whoever wants to leave a page shouldn't have to go back all day. */
export const MOST_STEPS_BACK = 20;

/** Pages follow a touch at once. Longer after it, it was a script. */
export const TOUCH_COUNTS_MS = 1000;

/** "null" for an address without one. */
export function originOf(url: string): string {
  // As pages themselves name it.
  return url.startsWith('file:') ? 'file://' : (parseUrl(url)?.origin ?? 'null');
}

/** Between double quotes, where nothing else ends a text: pages may be long. */
export const inAttribute = (text: string) => text.replaceAll('&', '&amp;').replaceAll('"', '&quot;');

/** What pages store is full of double quotes, and Android shows no page above a size. */
const inSingleQuotes = (text: string) => text.replaceAll('&', '&amp;').replaceAll("'", '&#39;');

/** A page that holds nothing but a frame with another one. */
const pageAround = (frame: string, mostZoom: number, head = '') =>
  `<!doctype html><meta name="viewport" content="width=device-width,initial-scale=1,maximum-scale=${mostZoom}">${head}
<style>html,body{margin:0;padding:0;height:100%;overflow:hidden;background:transparent}iframe{display:block;border:0;width:100%;height:100%}</style>
${frame}`;

export const framePage = (url: string): string =>
  pageAround(
    `<iframe src="${inAttribute(url)}" loading="lazy" allowfullscreen referrerpolicy="no-referrer-when-downgrade"></iframe>`,
    1,
  );

/** In browsers a page could else speak from a window above all others, which nobody would take for its own. */
export const NO_WINDOW_OF_ITS_OWN = "picture-in-picture 'none'";

/** Said when such a frame was refused another page, which leaves it empty. */
export const LEFT_EMPTY = 'left empty';

const TELL_LEFT_EMPTY = `document.addEventListener('securitypolicyviolation', () => {
  if (window.ReactNativeWebView) ReactNativeWebView.postMessage('${LEFT_EMPTY}');
  else parent.postMessage('${LEFT_EMPTY}', '*');
});`;

/** Around somebody's page of the web. Browsers don't tell where it leads, so it stays on the site that people know of. */
export const siteFramePage = (url: string): string =>
  pageAround(
    `<iframe src="${inAttribute(url)}" allow="autoplay" referrerpolicy="no-referrer"></iframe>`,
    5,
    `<meta http-equiv="Content-Security-Policy" content="frame-src ${originOf(url)}"><script>${TELL_LEFT_EMPTY}</script>`,
  );

/** In letters a second. What somebody copies from a page may be long. */
const MOST_SAID = 5_000_000;
/** All that a page stores fits in, however it is written. */
const MOST_SAID_AT_ONCE = 5 * MOST_KEPT;
/** So many letters are read while a browser makes one more item of a list or record. */
const LETTERS_FOR_ITEM = 500;

/** What a page that is given as text may do. */
export const textSandbox = (own = false): string =>
  `allow-scripts allow-forms${own ? ' allow-modals allow-pointer-lock' : ''}`;

/** The same around a page that is given as text: its frame can show no other one. `script` runs around it. */
export const textFramePage = (html: string, own = false, script = ''): string =>
  pageAround(
    `<iframe sandbox="${textSandbox(own)}" referrerpolicy="no-referrer" srcdoc='${inSingleQuotes(tellingEscape(atStart(html, PASSING_STORAGE + FILLED_FRAMES)))}'></iframe>`,
    5,
    // Pages learn the address of the one around them, and that would be the app's.
    `<base href="about:blank"><meta http-equiv="Content-Security-Policy" content="frame-src 'none'"><script>
${TELL_LEFT_EMPTY}
// Browsers hear the page only through here: what it says may be endless, or take long to read. The app would hear too late
// that the page has taken the keys.
let length = 0;
setInterval(() => { length = Math.max(0, length - ${MOST_SAID}); }, 1000);
const itemsIn = (json) => {
  const parts = json.replace(/\\\\./gs, '').split('"');
  return parts.reduce((sum, part, nth) => sum + (nth % 2 ? 0 : part.split(/[[{,]/).length - 1), 0);
};
addEventListener('message', ({ source, data }) => {
  const said = source === frames[0] && JSON.stringify(data);
  if (!said) return;
  // The app reads texts in it, too.
  const texts = typeof data === 'string' ? [data] : Object.values(Object(data)).filter((one) => typeof one === 'string');
  const needed = [said, ...texts].reduce((sum, json) => sum + itemsIn(json) * ${LETTERS_FOR_ITEM}, said.length);
  // Escape gets through, and that the page may go.
  if (needed > 100 && length + needed > ${MOST_SAID_AT_ONCE}) return;
  length += needed;
  parent.postMessage(JSON.parse(said), '*');
});
${script}</script>`,
  );
