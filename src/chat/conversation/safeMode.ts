/*
 * Arms a stored guard while a chat opens and disarms it once the opening counts as survived. The
 * mode that arming returns decides whether embedded pages are held back.
 */
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/state/chatIdentity';
import { appState } from '@/platform/system/appState';
import { SUDDEN_ENDS_ARE_CRASHES } from '@/platform/system/suddenEnds';
import { updateReloadEvent } from '@/update/carry-over/reloadFlags';
import { armEntryGuard, disarmEntryGuard, ENTRY_CRASH_WINDOW_MS } from './entryGuard';

/** Opens a chat without embedded pages if the app crashed when the chat was last opened. */
export function guardEntry(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat) || !SUDDEN_ENDS_ARE_CRASHES) {
    // Without a guard the mode must still be set, because null suppresses embeds too.
    chat.entryGuardMode.set('normal');
    return undefined;
  }
  const id = chat.conversationId.get();
  let isOver = false;
  let stopWatching = () => {};
  const endGuard = () => {
    if (isOver) return;
    isOver = true;
    stopWatching();
    void disarmEntryGuard(id);
  };

  void armEntryGuard(id).then((mode) => {
    if (isOver) return;
    chat.entryGuardMode.set(mode);
    // In safe mode no timer runs, so the guard stays armed until the returned function is called.
    if (mode === 'safe') return;
    const timer = setTimeout(endGuard, ENTRY_CRASH_WINDOW_MS);
    // Leaving the foreground or reloading for an update ends the watch early, so that an app
    // closed then isn't taken for a crash.
    const stops = [
      appState.subscribe((phase) => phase !== 'active' && endGuard()),
      updateReloadEvent.subscribe(endGuard),
    ];
    stopWatching = () => {
      clearTimeout(timer);
      for (const stop of stops) stop();
    };
  });
  return endGuard;
}

/** Also true until the mode is known (null). */
export const suppressAutoEmbeds = (mode: 'normal' | 'safe' | null) => mode !== 'normal';
