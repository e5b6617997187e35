import { isLent } from '../computers/reach';
import { type CloudBrowser, createCloudBrowser } from './cloudBrowser';

/** Tests switch these off to make connections fail. */
const healthyLine = () => ({ getsReady: true, answersPings: true, acceptsInput: true });

/** One cloud browser for each account, and one for each of its small apps. */
export function createBrowsers() {
  const known = new Map<string, CloudBrowser>();
  const sockets = new Set<() => void>();
  const line = healthyLine();
  return {
    /** Members of a shared chat see the browser in which the assistant works for its owner. */
    of(ownerId: string, app = ''): CloudBrowser {
      const key = isLent(app) ? ownerId : `${ownerId} ${app}`.trim();
      const browser = known.get(key) ?? createCloudBrowser();
      known.set(key, browser);
      return browser;
    },
    line,
    joinSocket(close: () => void) {
      sockets.add(close);
      return () => void sockets.delete(close);
    },
    cutSockets() {
      for (const close of sockets) close();
    },
    clear() {
      known.clear();
      Object.assign(line, healthyLine());
    },
  };
}

export type Browsers = ReturnType<typeof createBrowsers>;
