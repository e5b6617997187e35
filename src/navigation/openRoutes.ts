import { type Href, router } from 'expo-router';
import { withoutLoneSurrogates } from '@/lib/uriPart';
import { HAS_BROWSER_HISTORY } from '@/platform/screen/browserHistory';

export type RouteParams = Readonly<Record<string, string>>;
export type Route = string | { readonly pathname: string; readonly params?: RouteParams };

/** An earlier section, which is now part of the files tab. Old links still name it. */
const RETIRED_APPS = '/(tabs)/apps';
const FILES = '/(tabs)/files';

/** Half of a surrogate pair, left by cutting a text inside an emoji, makes the router throw. */
const withValidText = (params: RouteParams): RouteParams =>
  Object.fromEntries(Object.entries(params).map(([name, value]) => [name, withoutLoneSurrogates(value)]));

/** Cast, because the router's generated route types exist only on some machines. */
export const asHref = (route: Route) =>
  (typeof route === 'string' || !route.params
    ? route
    : { ...route, params: withValidText(route.params) }) as Href;

const SAME_PAGE_MS = 1000;
let lastPushed = { address: '', at: 0 };

/** Opens a page above the current one, but not twice when somebody taps twice. */
export function pushPage(route: Route) {
  const address = JSON.stringify(route);
  const now = Date.now();
  if (address === lastPushed.address && now - lastPushed.at < SAME_PAGE_MS) return;
  lastPushed = { address, at: now };
  router.push(asHref(route));
}

/** Once a page is closed, a tap may open it again at once. */
export function forgetLastPushed() {
  lastPushed = { address: '', at: 0 };
}

const withCurrentSection = (route: Route): Route => {
  if (typeof route === 'string') return route === RETIRED_APPS ? FILES : route;
  return route.pathname === RETIRED_APPS ? { ...route, pathname: FILES } : route;
};

/** Where the tabs are in the root stack. "none": not mounted, for example after a link has opened another page. */
let tabsPosition: 'none' | 'behind' | 'front' = 'none';

export function setTabsPosition(place: typeof tabsPosition) {
  tabsPosition = place;
}

/** True if opening a section would remove the current page from the browser's history. */
export const wouldRemoveCurrentPage = () => HAS_BROWSER_HISTORY && tabsPosition === 'behind';

/** `router.canDismiss()` can't be used here: it returns false right after a link was opened. */
export function leaveToFirstScreen() {
  if (router.canGoBack()) router.dismissAll();
}

/** Opens a section of the tabs and closes all screens above the tabs. */
export function openAppSection(route: Route) {
  const href = asHref(withCurrentSection(route));
  if (tabsPosition === 'front') return router.navigate(href);
  if (tabsPosition === 'behind') return router.dismissTo(href);
  // Replacing the page that a link has opened would make Back leave the site.
  if (HAS_BROWSER_HISTORY && router.canGoBack()) return router.push(href);
  leaveToFirstScreen();
  router.replace(href);
}

/** `at` differs with each opening, which remounts the project's page. */
export const projectPageHref = (id: string | number) => ({
  pathname: '/(tabs)/project',
  params: { id: String(id), at: String(Date.now()) },
});

export const openProjectPage = (id: string | number) => openAppSection(projectPageHref(id));

export const openBotChat = (id: string | number, params: RouteParams = {}) =>
  pushPage({ pathname: '/chat/[id]', params: { ...params, id: String(id) } });

type FoundThread = {
  kind: string;
  id: string | number;
  title?: string | null;
  /** The words that were found, which may differ from the query. */
  terms?: readonly string[] | null;
  /** A part of the message's text, by which the chat finds the message. */
  locate?: string | null;
  message_id?: string | number | null;
};

/** Opens a chat or room at the message that was found. Its back button returns to the search. */
export function openSearchChat({ kind, id, title, terms, locate, message_id }: FoundThread, query: string) {
  const hitQuery = terms?.[0] || query;
  const message = message_id == null ? null : String(message_id);
  const route: Route =
    kind === 'room'
      ? {
          pathname: '/search-room/[rid]',
          params: {
            rid: String(id),
            title: title ?? '',
            hitQuery,
            ...(message !== null && { msg: message }),
          },
        }
      : {
          pathname: '/search-chat/[id]',
          params: {
            id: String(id),
            focusQuery: locate || query,
            hitQuery,
            ...(message !== null && { focusMsg: message }),
          },
        };
  pushPage(route);
}
