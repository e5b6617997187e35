import { isGone } from '@/api/request/apiError';
import { createAbortScope } from '@/lib/abortScope';
import { isRecord } from '@/lib/isRecord';
import { streamingRequest } from '@/platform/network/streamingRequest';
import { canonicalUrl, withoutParameters } from './mediaEntry';
import { createMediaIndex } from './mediaIndex';

const DAY_MS = 86_400_000;
const FIRST_PAUSE_MS = 120_000;
const MAX_ENTRIES = 300;
const MAX_COUNT = 8;
/** Phones can wait forever on a dead connection. */
const RESPONSE_TIMEOUT_MS = 10_000;

/** Query parameters that select another view of the same file. */
const VIEW_PARAMETERS = ['token', '_r', 'as', 'page', 'w', 'h', 'lang', 'manifest'];
/** If one of these previews is missing, so is the file itself. Other previews can fail for other reasons. */
const RELIABLE_PREVIEWS = ['', 'meta', 'poster'];

export type GoneEntry = {
  status: 404 | 410;
  /** How often the file was missing. */
  count: number;
  /** When the server may be asked again. */
  until: number;
};

/** The newest entry is last. Expired entries stay for one more day, so that `count` continues. */
const missingFiles = new Map<string, GoneEntry>();
const isRecent = ({ until }: GoneEntry) => until > Date.now() - DAY_MS;

const isGoneEntry = (value: unknown): value is GoneEntry =>
  isRecord(value) &&
  isGone(value.status) &&
  typeof value.count === 'number' &&
  value.count > 0 &&
  typeof value.until === 'number';

const index = createMediaIndex(
  '.gone-index.json',
  (stored) => {
    for (const [key, entry] of Object.entries(stored)) {
      if (isGoneEntry(entry) && isRecent(entry) && !missingFiles.has(key)) missingFiles.set(key, entry);
    }
  },
  () => Object.fromEntries([...missingFiles].filter(([, entry]) => isRecent(entry))),
);

/** The same for all addresses of a file, such as its previews and downloads. */
function goneKey(url: string): string {
  const address = withoutParameters(canonicalUrl(url), VIEW_PARAMETERS).replace(/#.*/s, '');
  return address.replace(/(\/knowledge-base\/(?:shared\/[^/?]+\/)?)download(?=\?|$)/, '$1preview');
}

/** "poster" for "…?as=poster". */
const previewMode = (url: string) => /[?&]as=([^&#]*)/.exec(url)?.[1] ?? '';

export function noteMediaStatus(url: string, status: number) {
  if (status !== 404 && status !== 410) return;
  if (status === 404 && !RELIABLE_PREVIEWS.includes(previewMode(url))) return;
  const key = goneKey(url);
  const count = Math.min(MAX_COUNT, (missingFiles.get(key)?.count ?? 0) + 1);
  const wait = status === 410 ? DAY_MS : Math.min(DAY_MS, FIRST_PAUSE_MS * 4 ** (count - 1));
  missingFiles.delete(key);
  missingFiles.set(key, { status, count, until: Date.now() + wait });
  for (const oldest of missingFiles.keys()) {
    if (missingFiles.size <= MAX_ENTRIES) break;
    missingFiles.delete(oldest);
  }
  index.changed();
}

export function noteMediaFound(url: string) {
  if (missingFiles.delete(goneKey(url))) index.changed();
}

/** 404 or 410 if the file is known to be missing and it is too early to ask again; otherwise 0. */
export function mediaGoneStatus(url: string): number {
  const entry = missingFiles.get(goneKey(url));
  const remainingMs = entry ? entry.until - Date.now() : 0;
  // More than a day left means that the clock was set back.
  return entry && remainingMs > 0 && remainingMs <= DAY_MS ? entry.status : 0;
}

/** Like `mediaGoneStatus`, but also knows what earlier runs of the app found out. */
export async function checkMediaGone(url: string): Promise<number> {
  await index.load();
  return mediaGoneStatus(url);
}

/** Like `checkMediaGone`, but asks the server if nothing is known. */
export async function probeMediaGone(url: string): Promise<number> {
  const recorded = await checkMediaGone(url);
  if (recorded) return recorded;
  const scope = createAbortScope(null, RESPONSE_TIMEOUT_MS);
  try {
    const headers = { Range: 'bytes=0-0' };
    const answer = await streamingRequest({ url, headers, signal: scope.signal });
    const { status } = answer;
    // An error page of a gateway doesn't prove that the file is missing.
    const isOurs = /json/i.test(answer.headers['content-type'] ?? '');
    if (status === 410 || (status === 404 && isOurs)) {
      noteMediaStatus(url, status);
      return status;
    }
    if (status >= 200 && status < 300) noteMediaFound(url);
    return 0;
  } catch {
    return 0;
  } finally {
    // A server that ignores ranges would send the whole file.
    scope.abort();
    scope.cleanup();
  }
}

export function forgetMissingMedia() {
  missingFiles.clear();
  index.forget();
}
