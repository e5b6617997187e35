import { THREADS_PAGE, type ThreadsPage, threadsPage } from '@/api/records/threads';
import { withQuery } from '@/api/request/callPaths';
import { type CallOptions, get, SHORT_TIMEOUT_MS } from '@/api/request/calls';

export const threadCalls = {
  /** There is no second page: to get more, ask for a longer list. */
  getThreads: (limit = THREADS_PAGE, opts?: CallOptions): Promise<ThreadsPage> =>
    get(withQuery('/threads', { limit }), threadsPage, { ...opts, timeoutMs: SHORT_TIMEOUT_MS }),
};
