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
const STARTING_PATHS = ['/video-call'];

/** The route that an address from outside may open: the same place, without what would act there. */
export function routeFromOutside(route: string): string {
  const [, path = '/', query = ''] = route.match(/^([^?#]*)(?:\?([^#]*))?/) ?? [];
  const plainPath = decode(path)
    .replace(/\/\([^/)]*\)/g, '')
    .replace(/\/+$/, '')
    .toLowerCase();
  if (STARTING_PATHS.includes(plainPath)) return '/';

  const params = new URLSearchParams(query);
  if (plainPath === '/app-run') return miniAppRouteFromUrl(params.get('url') ?? '') ?? '/';
  const names = [...params.keys()];
  if (!names.some(isActing)) return route;
  for (const name of names.filter(isActing)) params.delete(name);
  const kept = params.toString();
  return kept ? `${path}?${kept}` : path;
}

function decode(path: string): string {
  try {
    return decodeURIComponent(path);
  } catch {
    return path;
  }
}
