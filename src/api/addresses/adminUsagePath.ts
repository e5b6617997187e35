/*
 * Checks a requested path in stages and throws a 400 error at the first failure: the path must
 * stay below the administration address, name a listed page or download, and carry only parameters
 * known there, each at most once. `isDownload` chooses between separate rules for pages and
 * downloads, so neither kind passes as the other.
 */
import { API_PREFIX, apiBaseUrl } from '@/api/origins/apiOrigins';
import { ApiError } from '@/api/request/apiError';
import { isUuid } from '@/lib/isUuid';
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
const FILE_PREFIX = /^\/thread\/files\/(?:attachment|library)\//;

const PAGE_PARAMETERS = ['days', 'q', 'offset', 'limit', 'user_id', 'conversation_id', 'day'];
const PARAMETERS: Readonly<Record<string, readonly string[]>> = {
  '/thread/resource': ['conversation_id', 'type', 'id', 'theme'],
  '/servers': ['range', 'at', 'step', 'by'],
};

/**
 * The administration pages are web pages that ask the app to make requests with the user's token. This accepts
 * only the requests that they need, and returns the path without `API_PREFIX`.
 */
export function adminUsagePath(path: unknown, { isDownload = false } = {}): string {
  if (typeof path !== 'string') throw unsupported('request');
  const { page, query } = parsePath(path);
  const parameters = isDownload ? downloadParameters(page, query) : pageParameters(page);
  const keys = [...query.keys()];
  // `get` reads only the first value of a name, so a second `conversation_id` would go on
  // unchecked.
  const hasDuplicates = new Set(keys).size < keys.length;
  if (hasDuplicates || !keys.every((key) => parameters.includes(key))) throw unsupported('parameter');
  return path.slice(API_PREFIX.length);
}

const unsupported = (what: 'request' | 'download' | 'parameter') =>
  new ApiError(400, `Unsupported administration ${what}`);

function pageParameters(page: string): readonly string[] {
  if (!PAGES.includes(page)) throw unsupported('request');
  return PARAMETERS[page] ?? PAGE_PARAMETERS;
}

function downloadParameters(page: string, query: URLSearchParams): readonly string[] {
  const isExport = page === EXPORT;
  // What follows the prefix must be a UUID as a whole, which rules out further path segments.
  const isFile = FILE_PREFIX.test(page) && isUuid(page.replace(FILE_PREFIX, ''));
  if (!isExport && !isFile) throw unsupported('request');
  const hasFormat = ['json', 'markdown'].includes(query.get('format') ?? '');
  // Reached only for a known download, hence the different error: an export with `format=exe`
  // fails here, a page such as `/user` one step earlier.
  if (!isUuid(query.get('conversation_id')) || (isExport && !hasFormat)) throw unsupported('download');
  return isExport ? ['conversation_id', 'format'] : ['conversation_id'];
}

function parsePath(path: string): { page: string; query: URLSearchParams } {
  if (path.length > LONGEST_PATH || !path.startsWith(BASE) || path.includes('#')) {
    throw unsupported('request');
  }
  const [pathname = ''] = path.split('?', 1);
  const target = parseUrl(path, apiBaseUrl());
  // The URL parser resolves dot segments and escapes. If that changes the path, the request is refused.
  if (target?.origin !== new URL(apiBaseUrl()).origin || target.pathname !== pathname) {
    throw unsupported('request');
  }
  return { page: pathname.slice(BASE.length), query: target.searchParams };
}
