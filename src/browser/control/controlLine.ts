import { liveFrameUrls } from '@/api/addresses/liveFrames';
import { api } from '@/api/api';
import type { BrowserState } from '@/api/endpoints/devices/cloudBrowser';
import { ensureValidAccessToken } from '@/api/session/tokenLifecycle';
import { createBrowserChannel } from './browserChannel';
import { type BrowserFailure, createBrowserControl } from './browserControl';
import type { BrowserInputEvent } from './inputEvents';

type ControlLineOptions = {
  chat: string;
  app: string;
  /** Asked again for what had to wait: the page may be another one by then. */
  mayPass: (event: BrowserInputEvent) => boolean;
  onState: (state: BrowserState) => void;
  onFocus: (isEditable: boolean) => void;
  onFailure: (what: BrowserFailure) => void;
};

/** The way of touches, letters and commands to one cloud browser, as long as the user controls it. */
export function openControlLine({ chat, app, mayPass, onState, onFocus, onFailure }: ControlLineOptions) {
  const channel = createBrowserChannel({
    async url() {
      await ensureValidAccessToken();
      return liveFrameUrls({ kind: 'cloud', chat, app }).control ?? '';
    },
    onFocus,
  });
  const { input, run, dispose } = createBrowserControl({
    async post(events) {
      const passing = events.filter(mayPass);
      if (!passing.length) throw new Error('Nobody sees that page');
      return api.browserInput(passing, app, chat);
    },
    channel: () => channel,
    onState,
    onFailure,
  });
  return {
    input,
    run,
    /** Resolves when all that was given has arrived, or can't. */
    async close() {
      await dispose();
      await channel.drained();
      channel.close();
    },
  };
}

export type ControlLine = ReturnType<typeof openControlLine>;
