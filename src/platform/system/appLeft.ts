import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { createEvent } from '@/lib/event';
import { appState } from '@/platform/system/appState';
import { holdWhile } from '@/update/calm/holds';

const RETURN_MS = 1000;

let questions = 0;
const answered = createEvent();

/**
 * Every system dialog must be wrapped in this function: Android reports "background" for some of them, which
 * mustn't count as leaving the app.
 */
export async function duringSystemDialog<T>(question: () => Promise<T>): Promise<T> {
  questions += 1;
  try {
    return await holdWhile(question);
  } finally {
    // Android reports the app as active again only shortly after the dialog has closed.
    setTimeout(() => {
      questions -= 1;
      answered.emit();
    }, RETURN_MS);
  }
}

const isSystemDialogOpen = (): boolean => questions > 0;

/** Ignores system dialogs, for which Android also reports "background". */
export function onAppLeft(listener: () => void): () => void {
  const look = () => {
    if (!isSystemDialogOpen() && appState.current() === 'background') listener();
  };
  return combineUnsubscribes(appState.subscribe(look), answered.subscribe(look));
}

/** Also called if the app was already in the background when subscribing. */
export function onAppReturn(listener: () => void): () => void {
  let wasAway = appState.current() === 'background';
  return appState.subscribe((phase) => {
    if (phase === 'inactive') return;
    const isBack = wasAway && phase === 'active';
    wasAway = phase === 'background';
    if (isBack) listener();
  });
}
