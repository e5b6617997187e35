import { isLent } from '../computers/reach';
import { type CloudBrowser, createCloudBrowser } from './cloudBrowser';

/** How the next connections behave. */
const soundLine = () => ({ getsReady: true, answersPings: true, acceptsInput: true });

/** The cloud browsers: one for each account, and one more for each of its small apps. */
export function createBrowsers() {
  const known = new Map<string, CloudBrowser>();
  const sockets = new Set<() => void>();
  const line = soundLine();
  return {
    /** Who was lent the browser of a chat sees the one in which the assistant works there. */
    of(ownerId: string, app = ''): CloudBrowser {
      const key = isLent(app) ? ownerId : `${ownerId} ${app}`.trim();
      const browser = known.get(key) ?? createCloudBrowser();
      known.set(key, browser);
      return browser;
    },
    line,
    /** `close` cuts the socket; gives back how to leave. */
    joinSocket(close: () => void) {
      sockets.add(close);
      return () => void sockets.delete(close);
    },
    cutSockets() {
      for (const close of sockets) close();
    },
    clear() {
      known.clear();
      Object.assign(line, soundLine());
    },
  };
}

export type Browsers = ReturnType<typeof createBrowsers>;
