import { createEvent } from '@/lib/event';
import { createStore } from '@/lib/store';

const NOTICE_GAP_MS = 3000;

const reconnected = createEvent();
let lastNoticeAt = 0;

export const subscribeNetworkReconnect = reconnected.subscribe;

/** Several modules notice the same reconnect: only the first one notifies the listeners. */
export function noteReconnect() {
  const now = Date.now();
  if (now - lastNoticeAt < NOTICE_GAP_MS) return;
  lastNoticeAt = now;
  reconnected.emit();
}

/** True while the device reports that it has no network. */
const definitelyOffline = createStore(false);

export const isDefinitelyOffline = definitelyOffline.get;
export const useDefiniteOffline = () => definitelyOffline.use();
export const subscribeDefiniteOffline = definitelyOffline.subscribe;
export const setDefinitelyOffline = definitelyOffline.set;
