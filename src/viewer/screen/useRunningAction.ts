import { useRef, useState } from 'react';
import type { ActionProgress, PreviewAction } from '@/files/viewerItem';

const PROGRESS_MS = 250;

export type RunningAction = {
  action: PreviewAction;
  /** The file that it works on: another one may be on show by now. */
  uri: string;
};

/** One action at a time. They tell of their failures themselves. */
export function useRunningAction() {
  const isBusy = useRef(false);
  const [running, setRunning] = useState<RunningAction | null>(null);
  const [progress, setProgress] = useState<ActionProgress | null>(null);

  async function run(action: PreviewAction, uri: string, revision: number | null) {
    if (isBusy.current) return;
    isBusy.current = true;
    setRunning({ action, uri });
    let shownAt = 0;
    try {
      await action.onPress(revision, (next) => {
        const isDone = next.total > 0 && next.received >= next.total;
        if (!isBusy.current || (!isDone && Date.now() - shownAt < PROGRESS_MS)) return;
        shownAt = Date.now();
        setProgress(next);
      });
    } catch {
    } finally {
      isBusy.current = false;
      setRunning(null);
      setProgress(null);
    }
  }
  return { running, progress, run };
}
