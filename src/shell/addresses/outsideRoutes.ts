import { cutEmptyLines, withoutHidden } from '@/lib/hiddenCharacters';
import { parseUrl } from '@/lib/parseUrl';
import { readUriPart } from '@/lib/uriPart';
import { runnerRouteFromUrl } from '@/render/links/miniAppLinks';

/**
 * What an address from outside may say: which thing to show, and where in it. Screens of the app pass more to each
 * other, also what sends a message, chooses who answers it, or takes a screen over. From a link, that would act in the
 * user's name; and a composer that took the keys by itself would send what a link has brought.
 */
const SHOWING_PARAMS: ReadonlySet<string> = new Set([
  ...['id', 'rid', 'uid', 'token', 'taskId', 'gift', 'room', 'user', 'device_id', 'view'],
  ...['conversation_id', 'conversationId', 'project', 'temp', 'context', 'draftKey'],
  ...['focusMsg', 'focusRun', 'focusQuery', 'hitQuery', 'msg', 'search'],
  ...['tab', 'tabNonce', 'scope', 'scopeNonce', 'at', 'path', 'q', 'source', 'sourceNonce'],
  ...['doc', 'section', 'kind', 'email', 'returnTo', 'panel', 'shared', 'sort'],
]);

/** A topic is nothing but its name. Other pages find out what they show: a link could put any words above them. */
const isTopic = (page: string, name: string) => page === 'community/topic' && name === 'name';

/** A text for the composer gets the name under which chats show the whole of it. */
const readParam = (page: string, [name, value]: [string, string]): [string, string][] => {
  // What a post shows to everybody is chosen there.
  if (page === 'community/compose') return [];
  if (name === 'createPrefill' || name === 'outsideText')
    return [['outsideText', cutEmptyLines(withoutHidden(value))]];
  return SHOWING_PARAMS.has(name) || isTopic(page, name) ? [[name, value]] : [];
};

/** Opening one of these already starts something. */
const STARTING_PLACES = ['video-call'];

const OWN_SCHEME = /^duriv:\/*/i;
const WEB_ORIGIN = /^https?:\/\/[^/?#]*/i;
const ANY_SCHEME = /^[a-z][a-z\d+.-]*:/i;

/** What an address names within the app; null when it names nothing there. */
function placeOf(address: string): URL | null {
  const path = address.trim().replace(OWN_SCHEME, '/').replace(WEB_ORIGIN, '');
  return ANY_SCHEME.test(path) ? null : parseUrl(`http://app/${path.replace(/^[/\\]+/, '')}`);
}

const isGroup = (step: string) => /^\(.*\)$/.test(step);

/**
 * The route that an address from outside may open: the same place, without what would act there. It is written
 * anew from its decoded parts, so that the router can't read more in it than was looked at here.
 */
export function routeFromOutside(address: string): string {
  const place = placeOf(address);
  if (!place) return '/';
  const steps = place.pathname.split('/').filter(Boolean).map(readUriPart);
  const name = steps
    .filter((step) => !isGroup(step))
    .join('/')
    .toLowerCase();
  if (STARTING_PLACES.includes(name)) return '/';
  if (name === 'app-run') return runnerRouteFromUrl(place.searchParams.get('url') ?? '') ?? '/';

  // Screens fail at a name with two values.
  const values = new Map([...place.searchParams].flatMap((param) => readParam(name, param)));
  const params = [...values].map((param) => param.map(encodeURIComponent).join('='));
  const path = `/${steps.map(encodeURIComponent).join('/')}`;
  return params.length ? `${path}?${params.join('&')}` : path;
}
