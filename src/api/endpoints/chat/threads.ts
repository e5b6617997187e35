import { type ThreadsPage, threadsPage } from '@/api/records/threads';
import { withQuery } from '@/api/request/callPaths';
import { type CallOptions, get, SHORT_MS } from '@/api/request/calls';
import { threadsTitleMark, withSeenTitles } from '@/conversations/threads/conversationTitles';
import {
  noteThreadsRead,
  noteThreadsReadFailed,
  threadsWindowLimit,
} from '@/conversations/threads/threadsWindow';

export const threadCalls = {
  /** As many rows as the drawer has asked for, with the titles that arrived while they were being read. */
  async getThreads(opts?: CallOptions): Promise<ThreadsPage> {
    const limit = threadsWindowLimit();
    const mark = threadsTitleMark();
    try {
      const page = await get(withQuery('/threads', { limit }), threadsPage, { ...opts, timeoutMs: SHORT_MS });
      noteThreadsRead(limit, page.limit);
      return withSeenTitles(page, mark);
    } catch (error) {
      noteThreadsReadFailed(limit);
      throw error;
    }
  },
};
