import { api } from '@/api/api';
import type { BrowserState } from '@/api/endpoints/devices/cloudBrowser';
import type { SessionIds, SessionPage } from './browserSession';
import type { PageReading, SessionState } from './pageState';

type CommandSession = {
  ids: SessionIds;
  state(): SessionState;
  set(next: Partial<SessionState>): void;
  read(): PageReading;
  page(): SessionPage;
  noteActivity(): void;
  run(command: () => Promise<BrowserState | null>): Promise<boolean>;
};

export function createPageCommands({ ids, state, set, read, page, noteActivity, run }: CommandSession) {
  const { chat, app } = ids;
  /**
   * An address that failed to open, and the URL of the page shown then. While that page is shown, the user
   * can correct the address.
   */
  let unopened: { readonly url: string; readonly on: string } | null = null;
  const shownUrl = () => state().page.url ?? '';

  function mayCommand(): boolean {
    const { canSend, inControl } = read();
    if (canSend && !inControl) page().hintViewOnly();
    if (inControl) noteActivity();
    return canSend && inControl;
  }

  return {
    editAddress() {
      const shown = shownUrl();
      const address = unopened?.on === shown ? unopened.url : shown;
      if (mayCommand()) set({ address, isTyping: false });
    },
    leaveAddress: () => set({ address: null }),
    async openAddress(typed: string) {
      const url = typed.trim();
      set({ address: null });
      if (!url || url === shownUrl()) return;
      unopened = { url, on: shownUrl() };
      if (await run(() => api.browserOpen(url, app, chat))) unopened = null;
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
      set({ isNoteAway: true });
      if (id) void run(() => api.browserDismissHandoff(id, app));
    },
  };
}
