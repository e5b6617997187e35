import { type Href, router } from 'expo-router';
import { withoutHalves } from '@/lib/uriPart';
import { HAS_BROWSER_HISTORY } from '@/platform/screen/browserHistory';

export type RouteParams = Readonly<Record<string, string>>;
export type Route = string | { readonly pathname: string; readonly params?: RouteParams };

const RETIRED_APPS = '/(tabs)/apps';
const FILES = '/(tabs)/files';

/** The router writes all members into an address: half a character in one would end it. */
const writable = (params: RouteParams): RouteParams =>
  Object.fromEntries(Object.entries(params).map(([name, value]) => [name, withoutHalves(value)]));

/** Paths of routes are checked by the journeys; the router's own type lists them only on some machines. */
export const asHref = (route: Route) =>
  (typeof route === 'string' || !route.params ? route : { ...route, params: writable(route.params) }) as Href;

const withoutRetired = (route: Route): Route => {
  if (typeof route === 'string') return route === RETIRED_APPS ? FILES : route;
  return route.pathname === RETIRED_APPS ? { ...route, pathname: FILES } : route;
};

/** Where the main area stands among the open screens. Links and notifications start without it. */
let mainArea: 'none' | 'behind' | 'front' = 'none';

export function noteMainArea(place: typeof mainArea) {
  mainArea = place;
}

/** A section that opens would take the page on screen out of the browser's history: Back would not find it. */
export const wouldLosePage = () => HAS_BROWSER_HISTORY && mainArea === 'behind';

/** Leaves all screens above the first. `canDismiss` can't be asked: it says no right after a link. */
export function leaveToFirstScreen() {
  if (router.canGoBack()) router.dismissAll();
}

/** Opens a section of the main area with nothing above it. The sections keep their state. */
export function openAppSection(route: Route) {
  const href = asHref(withoutRetired(route));
  if (mainArea === 'front') return router.navigate(href);
  if (mainArea === 'behind') return router.dismissTo(href);
  // The page of a link stays where it is, or Back would leave the site.
  if (HAS_BROWSER_HISTORY && router.canGoBack()) return router.push(href);
  leaveToFirstScreen();
  router.replace(href);
}

/** `at` makes opening the same project again a new visit. */
export const projectPageHref = (id: string | number) => ({
  pathname: '/(tabs)/project',
  params: { id: String(id), at: String(Date.now()) },
});

export const openProjectPage = (id: string | number) => openAppSection(projectPageHref(id));

export const openBotChat = (id: string | number, params: RouteParams = {}) =>
  router.push(asHref({ pathname: '/chat/[id]', params: { ...params, id: String(id) } }));

type FoundThread = {
  kind: string;
  id: string | number;
  title?: string | null;
  terms?: readonly string[] | null;
  /** What to look for in the chat, where that differs from what was typed. */
  locate?: string | null;
  message_id?: string | number | null;
};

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
  router.push(asHref(route));
}
