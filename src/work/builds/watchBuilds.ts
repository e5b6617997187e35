import type { ActiveBuilds, BuildJob } from '@/api/endpoints/work/buildJobs';
import { session } from '@/api/session/session';
import { appState } from '@/platform/system/appState';
import { readReportedBuilds, saveReportedBuilds } from './reportedBuilds';

const POLL_WHILE_BUILDING_MS = 3000;
const POLL_WHILE_IDLE_MS = 15_000;

type BuildWatch = {
  ownerId: string;
  readBuilds: () => Promise<ActiveBuilds>;
  onEnded: (jobs: readonly BuildJob[]) => void;
};

/** Calls `onEnded` once for each build that ends, also if it ended while the app was closed. */
export function watchBuilds({ ownerId, readBuilds, onEnded }: BuildWatch): () => void {
  let reportedIds: Set<string> | undefined;
  let isStopped = false;
  let isChecking = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const isWatching = () => !isStopped && session.getUserId() === ownerId && appState.current() === 'active';

  /** Returns how many builds are still running. */
  async function reportEndedBuilds(): Promise<number> {
    if (!isWatching()) return 0;
    const { building, done } = await readBuilds();
    const reported = reportedIds ?? new Set(await readReportedBuilds(ownerId));
    reportedIds = reported;
    if (!isWatching()) return 0;
    const ended = (done ?? []).filter(({ jobId }) => !reported.has(jobId));
    if (ended.length) {
      for (const { jobId } of ended) reported.add(jobId);
      saveReportedBuilds(ownerId, [...reported]);
      onEnded(ended);
    }
    return building?.length ?? 0;
  }

  async function check() {
    if (isChecking) return;
    isChecking = true;
    const running = await reportEndedBuilds().catch(() => 0);
    isChecking = false;
    checkAfter(running ? POLL_WHILE_BUILDING_MS : POLL_WHILE_IDLE_MS);
  }

  function checkAfter(ms: number) {
    clearTimeout(timer);
    if (!isStopped) timer = setTimeout(check, ms);
  }

  const unsubscribe = appState.subscribe((phase) => phase === 'active' && checkAfter(0));
  void check();
  return () => {
    isStopped = true;
    clearTimeout(timer);
    unsubscribe();
  };
}
