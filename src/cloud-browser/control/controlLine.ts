import { liveFrameUrls } from '@/api/addresses/liveFrames';
import { api } from '@/api/api';
import type { BrowserState } from '@/api/endpoints/devices/cloudBrowser';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { createBrowserChannel } from './browserChannel';
import { type BrowserFailure, createBrowserControl } from './browserControl';
import { type BrowserInputEvent, hasEffect } from './inputEvents';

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
      // What follows a touch that may not pass was meant for what that would have brought about.
      const stop = events.findIndex((event) => hasEffect(event) && !mayPass(event));
      const passing = (stop < 0 ? events : events.slice(0, stop)).filter(mayPass);
      const reply = passing.length ? await api.browserInput(passing, app, chat) : null;
      return stop < 0 ? reply : null;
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
