import { createEvent } from '@/lib/event';
import { together } from '@/lib/together';
import { appState } from '@/platform/system/appState';
import { holdWhile } from '@/update/calm/holds';

const RETURN_MS = 1000;

let questions = 0;
const answered = createEvent();

/** For questions of the system that the app asks: behind some of them it is in the background. */
export async function whileAsked<T>(question: () => Promise<T>): Promise<T> {
  questions += 1;
  try {
    return await holdWhile(question);
  } finally {
    // The app is back a moment after the answer.
    setTimeout(() => {
      questions -= 1;
      answered.emit();
    }, RETURN_MS);
  }
}

/** Whether a question of the system is open, or was a moment ago. */
export const isAsking = (): boolean => questions > 0;

/** Calls back when the user has gone elsewhere. */
export function onAppLeft(listener: () => void): () => void {
  const look = () => {
    if (!isAsking() && appState.current() === 'background') listener();
  };
  return together(appState.subscribe(look), answered.subscribe(look));
}

/** Calls back when the app comes back from the background, also when it was there already. */
export function onAppReturn(listener: () => void): () => void {
  let wasAway = appState.current() === 'background';
  return appState.subscribe((phase) => {
    if (phase === 'inactive') return;
    const isBack = wasAway && phase === 'active';
    wasAway = phase === 'background';
    if (isBack) listener();
  });
}
