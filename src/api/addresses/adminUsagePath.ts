import { API_PREFIX, apiBaseUrl } from '@/api/origins/apiOrigins';
import { ApiError } from '@/api/request/apiError';
import { parseUrl } from '@/lib/parseUrl';

const BASE = `${API_PREFIX}/payment/admin-usage`;
const LONGEST_PATH = 8192;

const PAGES = [
  '',
  '/capabilities',
  '/user',
  '/thread',
  '/thread/files',
  '/thread/resource',
  '/grants',
  '/servers',
];
const EXPORT = '/thread/export';
const UUID = '[\\da-f]{8}-[\\da-f]{4}-[\\da-f]{4}-[\\da-f]{4}-[\\da-f]{12}';
const FILE = new RegExp(`^/thread/files/(?:attachment|library)/${UUID}$`, 'i');
const WHOLE_UUID = new RegExp(`^${UUID}$`, 'i');

const PAGE_PARAMETERS = ['days', 'q', 'offset', 'limit', 'user_id', 'conversation_id', 'day'];
const PARAMETERS: Readonly<Record<string, readonly string[]>> = {
  '/thread/resource': ['conversation_id', 'type', 'id', 'theme'],
  '/servers': ['range', 'at', 'step', 'by'],
};

/** Accepts only requests that an administration page (a web page) may make with the user's token. */
export function adminUsagePath(path: unknown, download = false): string {
  if (typeof path !== 'string') throw refused('request');
  const { page, query } = parsePath(path);
  const known = download ? page === EXPORT || FILE.test(page) : PAGES.includes(page);
  if (!known) throw refused('request');

  if (download) {
    const rightFormat = page !== EXPORT || ['json', 'markdown'].includes(query.get('format') ?? '');
    if (!WHOLE_UUID.test(query.get('conversation_id') ?? '') || !rightFormat) throw refused('download');
  }
  const allowed = download
    ? ['conversation_id', ...(page === EXPORT ? ['format'] : [])]
    : (PARAMETERS[page] ?? PAGE_PARAMETERS);
  const keys = [...query.keys()];
  if (new Set(keys).size < keys.length || !keys.every((key) => allowed.includes(key)))
    throw refused('parameter');
  return path.slice(API_PREFIX.length);
}

const refused = (what: 'request' | 'download' | 'parameter') =>
  new ApiError(400, `Unsupported administration ${what}`);

function parsePath(path: string): { page: string; query: URLSearchParams } {
  if (path.length > LONGEST_PATH || !path.startsWith(BASE) || path.includes('#')) throw refused('request');
  const [plain = ''] = path.split('?', 1);
  const target = parseUrl(path, apiBaseUrl());
  // The URL parser resolves dot segments and escapes. If that changes the path, the request is refused.
  if (target?.origin !== new URL(apiBaseUrl()).origin || target.pathname !== plain) throw refused('request');
  return { page: plain.slice(BASE.length), query: target.searchParams };
}
