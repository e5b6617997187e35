import { useRef, useState } from 'react';
import { calmly, isWhole } from '@/files/downloadProgress';
import type { ActionProgress, PreviewAction } from '@/files/viewerItem';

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
    const show = (next: ActionProgress) => isBusy.current && setProgress(next);
    try {
      await action.onPress(revision, calmly(show, isWhole));
    } catch {
    } finally {
      isBusy.current = false;
      setRunning(null);
      setProgress(null);
    }
  }
  return { running, progress, run };
}
