import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { createEvent } from '@/lib/event';
import { appState } from '@/platform/system/appState';
import { holdAppUpdateWhile } from '@/update/calm/holds';

const RETURN_MS = 1000;

let openDialogs = 0;
const dialogClosed = createEvent();

/**
 * Every system dialog must be opened by this function: Android reports "background" for some of them, which
 * mustn't count as leaving the app. Until the dialog closes, the app doesn't restart into a new version.
 */
export async function duringSystemDialog<T>(openDialog: () => Promise<T>): Promise<T> {
  openDialogs += 1;
  try {
    return await holdAppUpdateWhile(openDialog);
  } finally {
    // Android reports the app as active again only shortly after the dialog has closed.
    setTimeout(() => {
      openDialogs -= 1;
      dialogClosed.emit();
    }, RETURN_MS);
  }
}

const isSystemDialogOpen = (): boolean => openDialogs > 0;

/** Ignores system dialogs, for which Android also reports "background". */
export function onAppLeft(listener: () => void): () => void {
  const check = () => {
    if (!isSystemDialogOpen() && appState.current() === 'background') listener();
  };
  return combineUnsubscribes(appState.subscribe(check), dialogClosed.subscribe(check));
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
