import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { createEvent } from '@/lib/event';
import { appState } from '@/platform/system/appState';
import { holdWhile } from '@/update/calm/holds';

const RETURN_MS = 1000;

let questions = 0;
const answered = createEvent();

/**
 * Wrap every system dialog in this function. Android reports "background" for some of them, which must not
 * count as leaving the app.
 */
export async function duringSystemDialog<T>(question: () => Promise<T>): Promise<T> {
  questions += 1;
  try {
    return await holdWhile(question);
  } finally {
    // Android reports the app as active again shortly after the dialog has closed.
    setTimeout(() => {
      questions -= 1;
      answered.emit();
    }, RETURN_MS);
  }
}

/** Whether a system dialog is open or has just closed. */
const isSystemDialogOpen = (): boolean => questions > 0;

/** Called when the app goes to the background, but not for its own system dialogs. */
export function onAppLeft(listener: () => void): () => void {
  const look = () => {
    if (!isSystemDialogOpen() && appState.current() === 'background') listener();
  };
  return combineUnsubscribes(appState.subscribe(look), answered.subscribe(look));
}

/** Called when the app returns from the background, even if it was there when subscribing. */
export function onAppReturn(listener: () => void): () => void {
  let wasAway = appState.current() === 'background';
  return appState.subscribe((phase) => {
    if (phase === 'inactive') return;
    const isBack = wasAway && phase === 'active';
    wasAway = phase === 'background';
    if (isBack) listener();
  });
}
