import { api } from '@/api/api';
import type { BrowserState } from '@/api/endpoints/devices/cloudBrowser';
import type { SessionIds, SessionScreen } from './browserSession';
import type { DerivedPage, SessionState } from './pageState';

type SessionAccess = {
  ids: SessionIds;
  state(): SessionState;
  set(next: Partial<SessionState>): void;
  derivedState(): DerivedPage;
  screen(): SessionScreen;
  noteActivity(): void;
  /** Resolves to false if the command failed. */
  run(command: () => Promise<BrowserState | null>): Promise<boolean>;
};

/** Commands for the browser itself: addresses, tabs and the end of a hand-off. */
export function createPageCommands({
  ids,
  state,
  set,
  derivedState,
  screen,
  noteActivity,
  run,
}: SessionAccess) {
  const { chat, app } = ids;
  /**
   * An address that failed to open, and the page shown then. As long as that page is shown, the address field
   * begins with the failed address, so that the user can correct it.
   */
  let failedAddress: { readonly url: string; readonly pageUrl: string } | null = null;
  const shownUrl = () => state().page.url ?? '';

  /** False if the user isn't in control, which a hint tells them. Counts as activity, so that they keep control. */
  function mayCommand(): boolean {
    const { canSend, inControl } = derivedState();
    if (canSend && !inControl) screen().hintViewOnly();
    if (inControl) noteActivity();
    return canSend && inControl;
  }

  return {
    editAddress() {
      const shown = shownUrl();
      const address = failedAddress?.pageUrl === shown ? failedAddress.url : shown;
      if (mayCommand()) set({ address, isTyping: false });
    },
    leaveAddress: () => set({ address: null }),
    async openAddress(typed: string) {
      const url = typed.trim();
      set({ address: null });
      if (!url || url === shownUrl()) return;
      failedAddress = { url, pageUrl: shownUrl() };
      if (await run(() => api.browserOpen(url, app, chat))) failedAddress = null;
    },
    changeTab(op: 'new' | 'activate' | 'close', id = '') {
      set({ address: null });
      if (mayCommand()) void run(() => api.browserTab(op, id, '', app, chat));
    },

    async completeHandoff() {
      const { page: shown, isCompleting } = state();
      const id = shown.handoff_id;
      if (!id || isCompleting) return;
      set({ isCompleting: true });
      await run(() => api.browserCompleteHandoff(id, app));
      set({ isCompleting: false });
    },
    dismissHandoff() {
      const id = state().page.handoff_id;
      set({ isHandoffNoteClosed: true });
      if (id) void run(() => api.browserDismissHandoff(id, app));
    },
  };
}
