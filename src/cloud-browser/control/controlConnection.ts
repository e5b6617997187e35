import { liveFrameUrls } from '@/api/addresses/liveFrames';
import { api } from '@/api/api';
import type { BrowserState } from '@/api/endpoints/devices/cloudBrowser';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { createBrowserChannel } from './browserChannel';
import { type BrowserFailure, createBrowserControl } from './browserControl';
import { type BrowserInputEvent, changesPage } from './inputEvents';

type ControlConnectionOptions = {
  chat: string;
  app: string;
  /** Asked right before a request, because input may have waited while the page has changed. */
  maySend: (event: BrowserInputEvent) => boolean;
  onState: (state: BrowserState) => void;
  onFocus: (isEditable: boolean) => void;
  onFailure: (failure: BrowserFailure) => void;
};

/** Connects to a cloud browser that the user controls. */
export function openControlConnection({
  chat,
  app,
  maySend,
  onState,
  onFocus,
  onFailure,
}: ControlConnectionOptions) {
  const channel = createBrowserChannel({
    async url() {
      await ensureValidAccessToken();
      return liveFrameUrls({ kind: 'cloud', chat, app }).control ?? '';
    },
    onFocus,
  });
  const { input, run, dispose } = createBrowserControl({
    async post(events) {
      // Input after a blocked tap is dropped, too: it was meant for the page that the tap would have opened.
      const blockedAt = events.findIndex((event) => changesPage(event) && !maySend(event));
      const isBlocked = blockedAt >= 0;
      const allowed = (isBlocked ? events.slice(0, blockedAt) : events).filter(maySend);
      const reply = allowed.length ? await api.browserInput(allowed, app, chat) : null;
      // Null counts as refused: text typed after the tap is dropped, too.
      return isBlocked ? null : reply;
    },
    channel: () => channel,
    onState,
    onFailure,
  });
  return {
    input,
    run,
    /** Resolves once all input has arrived. */
    async close() {
      await dispose();
      await channel.drained();
      channel.close();
    },
  };
}

export type ControlConnection = ReturnType<typeof openControlConnection>;
