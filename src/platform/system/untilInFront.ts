/*
 * Resolves at once if the app is active, otherwise at the first change to 'active', and then stops
 * listening.
 */
import { appState } from '@/platform/system/appState';

export const untilInFront = (): Promise<void> =>
  new Promise((resolve) => {
    if (appState.current() === 'active') return resolve();
    const stop = appState.subscribe((phase) => {
      if (phase !== 'active') return;
      stop();
      resolve();
    });
  });
