import { isGone } from '@/api/request/apiError';
import { createAbortScope } from '@/lib/abortScope';
import { isRecord } from '@/lib/isRecord';
import { streamingRequest } from '@/platform/network/streamingRequest';
import { canonicalUrl, withoutParameters } from './mediaEntry';
import { createMediaIndex } from './mediaIndex';

const DAY_MS = 86_400_000;
const FIRST_WAIT_MS = 120_000;
const MOST_ENTRIES = 300;
const HIGHEST_COUNT = 8;
/** Phones can wait forever on a dead connection. */
const ANSWER_MS = 10_000;

/** Query parameters that select another view of the same file. */
const VIEW_PARAMETERS = ['token', '_r', 'as', 'page', 'w', 'h', 'lang', 'manifest'];
/** If one of these previews is missing, so is the file itself. Other previews can fail for other reasons. */
const TRUE_PREVIEWS = ['', 'meta', 'poster'];

export type GoneEntry = {
  status: 404 | 410;
  count: number;
  until: number;
};

/** The newest entry is last. Expired entries stay for one more day, so that `count` continues. */
const gone = new Map<string, GoneEntry>();
const stillCounts = ({ until }: GoneEntry) => until > Date.now() - DAY_MS;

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
      if (isGoneEntry(entry) && stillCounts(entry) && !gone.has(key)) gone.set(key, entry);
    }
  },
  () => Object.fromEntries([...gone].filter(([, entry]) => stillCounts(entry))),
);

function goneKey(url: string): string {
  const address = withoutParameters(canonicalUrl(url), VIEW_PARAMETERS).replace(/#.*/s, '');
  return address.replace(/(\/knowledge-base\/(?:shared\/[^/?]+\/)?)download(?=\?|$)/, '$1preview');
}

const previewMode = (url: string) => /[?&]as=([^&#]*)/.exec(url)?.[1] ?? '';

export function noteMediaStatus(url: string, status: number) {
  if (status !== 404 && status !== 410) return;
  if (status === 404 && !TRUE_PREVIEWS.includes(previewMode(url))) return;
  const key = goneKey(url);
  const count = Math.min(HIGHEST_COUNT, (gone.get(key)?.count ?? 0) + 1);
  const wait = status === 410 ? DAY_MS : Math.min(DAY_MS, FIRST_WAIT_MS * 4 ** (count - 1));
  gone.delete(key);
  gone.set(key, { status, count, until: Date.now() + wait });
  for (const oldest of gone.keys()) {
    if (gone.size <= MOST_ENTRIES) break;
    gone.delete(oldest);
  }
  index.changed();
}

export function noteMediaFound(url: string) {
  if (gone.delete(goneKey(url))) index.changed();
}

/** 404 or 410 if the file is known to be missing and it is too early to ask again; otherwise 0. */
export function mediaGoneStatus(url: string): number {
  const entry = gone.get(goneKey(url));
  const left = entry ? entry.until - Date.now() : 0;
  // More than a day left means that the clock was set back.
  return entry && left > 0 && left <= DAY_MS ? entry.status : 0;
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
  const scope = createAbortScope(null, ANSWER_MS);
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
  gone.clear();
  index.forget();
}
