import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import { type BuildBody, isChangeByChat, isFileBuild } from '@/render/markup/cardTags';
import { type BuildJob, withAppHistory, withPolledStatus } from './buildJob';

const POLL_MS = 2000;
/** The wait doubles with each failure, up to this time. */
const MAX_WAIT_MS = 60_000;

const statusOf = (error: unknown) => (error instanceof ApiError ? error.status : 0);

function askStatus(body: BuildBody) {
  if (isFileBuild(body)) return api.fileBuildStatus(body.jobId);
  return isChangeByChat(body) ? api.appChatStatus(body.jobId) : api.generateAppStatus(body.jobId);
}

/** The service answers 404 for old jobs; the app's change history then tells how the job ended. */
async function readJob(body: BuildBody, getJob: () => BuildJob): Promise<BuildJob> {
  try {
    const answer = await askStatus(body);
    return withPolledStatus(getJob(), body, answer);
  } catch (error) {
    if (statusOf(error) !== 404) throw error;
  }
  if (isFileBuild(body) || !body.appId) return { ...getJob(), phase: 'failed' };
  const history = await api.getAppChat(body.appId).catch((error: unknown) => {
    if (statusOf(error) === 404) return [];
    throw error;
  });
  return withAppHistory(getJob(), body.jobId, history);
}

type Polling = {
  body: BuildBody;
  getJob: () => BuildJob;
  onChange: (job: BuildJob) => void;
  /** Called after a 401 or 403: the job must not be polled again. */
  onRefused: () => void;
};

export function pollBuild({ body, getJob, onChange, onRefused }: Polling): () => void {
  let stopped = false;
  let failures = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const poll = async () => {
    try {
      const job = await readJob(body, getJob);
      if (stopped) return;
      failures = 0;
      onChange(job);
    } catch (error) {
      if (stopped) return;
      const status = statusOf(error);
      if (status === 401 || status === 403) return onRefused();
      failures += 1;
    }
    // `onChange` may have stopped this poller.
    if (!stopped) timer = setTimeout(poll, Math.min(POLL_MS * 2 ** failures, MAX_WAIT_MS));
  };
  void poll();

  return () => {
    stopped = true;
    clearTimeout(timer);
  };
}
