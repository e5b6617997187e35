import { parseUrl } from '@/lib/parseUrl';
import { miniAppRouteFromUrl } from '@/render/links/miniAppLinks';

/**
 * What sends a message, chooses who answers it, or takes a screen over. Screens of the app pass these to each
 * other; an address from outside may not, or a link could make the assistant act.
 */
const ACTING_PARAMS = [
  'sendText',
  'fileAskText',
  'sharedFilesKey',
  'sendModel',
  'sendEffort',
  'reason',
  'takeover',
  'app',
];
const isActing = (name: string) => ACTING_PARAMS.includes(name) || name.startsWith('improve');

/** Opening one of these already starts something. */
const STARTING_PLACES = ['video-call'];
/** They show what strangers made: their title may not come with the link as well. */
const STRANGERS_PLACES = ['shared-chat', 'shared-file'];

const OWN_SCHEME = /^duriv:\/*/i;
const WEB_ORIGIN = /^https?:\/\/[^/?#]*/i;
const ANY_SCHEME = /^[a-z][a-z\d+.-]*:/i;

/** What an address names within the app; null when it names nothing there. */
function placeOf(address: string): URL | null {
  const path = address.trim().replace(OWN_SCHEME, '/').replace(WEB_ORIGIN, '');
  return ANY_SCHEME.test(path) ? null : parseUrl(`http://app/${path.replace(/^[/\\]+/, '')}`);
}

function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

const isGroup = (step: string) => /^\(.*\)$/.test(step);

/**
 * The route that an address from outside may open: the same place, without what would act there. It is written
 * anew from its decoded parts, so that the router can't read more in it than was looked at here.
 */
export function routeFromOutside(address: string): string {
  const place = placeOf(address);
  if (!place) return '/';
  const steps = place.pathname.split('/').filter(Boolean).map(decoded);
  const name = steps
    .filter((step) => !isGroup(step))
    .join('/')
    .toLowerCase();
  if (STARTING_PLACES.includes(name)) return '/';
  if (name === 'app-run') return miniAppRouteFromUrl(place.searchParams.get('url') ?? '') ?? '/';

  const params = [...place.searchParams]
    .filter(([param]) => !isActing(param) && !(param === 'title' && STRANGERS_PLACES.includes(name)))
    .map((param) => param.map(encodeURIComponent).join('='));
  const path = `/${steps.map(encodeURIComponent).join('/')}`;
  return params.length ? `${path}?${params.join('&')}` : path;
}
