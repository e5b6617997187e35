import { cutEmptyLines, withoutHidden } from '@/lib/hiddenCharacters';
import { parseUrl } from '@/lib/parseUrl';
import { decodeUriPart } from '@/lib/uriPart';
import { runnerRouteFromUrl } from '@/render/links/miniAppLinks';

/**
 * Parameters that a link from outside may set: they only choose what is shown. Other parameters, which
 * screens of the app pass to each other, could send a message or start an action in the user's name.
 */
const SAFE_PARAMS: ReadonlySet<string> = new Set([
  ...['id', 'rid', 'uid', 'token', 'taskId', 'gift', 'room', 'user', 'device_id', 'view'],
  ...['conversation_id', 'conversationId', 'project', 'temp', 'context', 'draftKey'],
  ...['focusMsg', 'focusRun', 'focusQuery', 'hitQuery', 'msg', 'search'],
  ...['tab', 'tabNonce', 'scope', 'scopeNonce', 'at', 'path', 'q', 'source', 'sourceNonce'],
  ...['doc', 'section', 'kind', 'email', 'returnTo', 'panel', 'shared', 'sort'],
]);

/** A topic's only id is its name. Other pages ignore names in links, which could say anything. */
const isTopic = (page: string, name: string) => page === 'community/topic' && name === 'name';

/** Text from a link becomes `outsideText`, which the chat shows in full before it can be sent. */
const readParam = (page: string, [name, value]: [string, string]): [string, string][] => {
  // A link must not write a public post.
  if (page === 'community/compose') return [];
  if (name === 'createPrefill' || name === 'outsideText')
    return [['outsideText', cutEmptyLines(withoutHidden(value))]];
  return SAFE_PARAMS.has(name) || isTopic(page, name) ? [[name, value]] : [];
};

/** Pages that start something as soon as they open. */
const SELF_STARTING_PAGES = ['video-call'];

const OWN_SCHEME = /^duriv:\/*/i;
const WEB_ORIGIN = /^https?:\/\/[^/?#]*/i;
const ANY_SCHEME = /^[a-z][a-z\d+.-]*:/i;

/** Null for schemes other than the app's own, http and https. */
function parseAddress(address: string): URL | null {
  const path = address.trim().replace(OWN_SCHEME, '/').replace(WEB_ORIGIN, '');
  return ANY_SCHEME.test(path) ? null : parseUrl(`http://app/${path.replace(/^[/\\]+/, '')}`);
}

/** "(tabs)", for instance: a folder of routes that isn't part of their URL. */
const isRouterGroup = (segment: string) => /^\(.*\)$/.test(segment);

/** Rebuilt from its decoded parts, so that the router sees only what was checked here. */
export function routeFromOutside(address: string): string {
  const url = parseAddress(address);
  if (!url) return '/';
  const segments = url.pathname.split('/').filter(Boolean).map(decodeUriPart);
  const name = segments
    .filter((step) => !isRouterGroup(step))
    .join('/')
    .toLowerCase();
  if (SELF_STARTING_PAGES.includes(name)) return '/';
  if (name === 'app-run') return runnerRouteFromUrl(url.searchParams.get('url') ?? '') ?? '/';

  // A Map keeps one value of each parameter: screens crash on two.
  const values = new Map([...url.searchParams].flatMap((param) => readParam(name, param)));
  const params = [...values].map((param) => param.map(encodeURIComponent).join('='));
  const path = `/${segments.map(encodeURIComponent).join('/')}`;
  return params.length ? `${path}?${params.join('&')}` : path;
}
