import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import { type BuildBody, isChangeByChat, isFileBuild } from '@/render/markup/cardTags';
import { type BuildJob, withAppHistory, withPolledStatus } from './buildJob';

const STEP_MS = 2000;
const LONGEST_WAIT_MS = 60_000;

const statusOf = (error: unknown) => (error instanceof ApiError ? error.status : 0);

function askStatus(body: BuildBody) {
  if (isFileBuild(body)) return api.fileBuildStatus(body.jobId);
  return isChangeByChat(body) ? api.appChatStatus(body.jobId) : api.generateAppStatus(body.jobId);
}

/** The service answers 404 for old jobs; the app's change history then tells how the job ended. */
async function readJob(body: BuildBody, job: () => BuildJob): Promise<BuildJob> {
  try {
    const answer = await askStatus(body);
    return withPolledStatus(job(), body, answer);
  } catch (error) {
    if (statusOf(error) !== 404) throw error;
  }
  if (isFileBuild(body) || !body.appId) return { ...job(), phase: 'failed' };
  const history = await api.getAppChat(body.appId).catch((error: unknown) => {
    if (statusOf(error) === 404) return [];
    throw error;
  });
  return withAppHistory(job(), body.jobId, history);
}

type Polling = {
  body: BuildBody;
  job: () => BuildJob;
  take: (job: BuildJob) => void;
  /** Called after a 401 or 403: the job must not be polled again. */
  onRefused: () => void;
};

export function pollBuild({ body, job, take, onRefused }: Polling): () => void {
  let stopped = false;
  let failures = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const ask = async () => {
    try {
      const next = await readJob(body, job);
      if (stopped) return;
      failures = 0;
      take(next);
    } catch (error) {
      if (stopped) return;
      const status = statusOf(error);
      if (status === 401 || status === 403) return onRefused();
      failures += 1;
    }
    // `take` may have stopped this poller.
    if (!stopped) timer = setTimeout(ask, Math.min(STEP_MS * 2 ** failures, LONGEST_WAIT_MS));
  };
  void ask();

  return () => {
    stopped = true;
    clearTimeout(timer);
  };
}
