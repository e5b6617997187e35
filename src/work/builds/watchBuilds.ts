import type { ActiveBuilds, BuildJob } from '@/api/endpoints/work/buildJobs';
import { session } from '@/api/session/session';
import { appState } from '@/platform/system/appState';
import { readReportedBuilds, saveReportedBuilds } from './reportedBuilds';

const WHILE_BUILDING_MS = 3000;
const WHILE_QUIET_MS = 15_000;

type BuildWatch = {
  ownerId: string;
  readBuilds: () => Promise<ActiveBuilds>;
  onEnded: (jobs: readonly BuildJob[]) => void;
};

export function watchBuilds({ ownerId, readBuilds, onEnded }: BuildWatch): () => void {
  let reported: Set<string> | undefined;
  let stopped = false;
  let looking = false;
  let next: ReturnType<typeof setTimeout> | undefined;

  const concernsUser = () => !stopped && session.getUserId() === ownerId && appState.current() === 'active';

  async function look(): Promise<number> {
    if (!concernsUser()) return 0;
    const { building, done } = await readBuilds();
    const told = reported ?? new Set(await readReportedBuilds(ownerId));
    reported = told;
    if (!concernsUser()) return 0;
    const ended = (done ?? []).filter(({ jobId }) => !told.has(jobId) && told.add(jobId));
    if (ended.length) {
      saveReportedBuilds(ownerId, [...told]);
      onEnded(ended);
    }
    return building?.length ?? 0;
  }

  async function tick() {
    if (looking) return;
    looking = true;
    const running = await look().catch(() => 0);
    looking = false;
    lookIn(running ? WHILE_BUILDING_MS : WHILE_QUIET_MS);
  }

  function lookIn(ms: number) {
    clearTimeout(next);
    if (!stopped) next = setTimeout(tick, ms);
  }

  const unsubscribe = appState.subscribe((phase) => phase === 'active' && lookIn(0));
  void tick();
  return () => {
    stopped = true;
    clearTimeout(next);
    unsubscribe();
  };
}
