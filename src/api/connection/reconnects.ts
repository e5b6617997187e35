import { createEvent } from '@/lib/event';
import { createStore } from '@/lib/store';

const NOTICE_GAP_MS = 3000;

const reconnected = createEvent();
let lastNoticeAt = 0;

/** For whoever waits to try again: pictures that failed, queued messages, live replies. */
export const subscribeNetworkReconnect = reconnected.subscribe;

/** Several signs of one return of the network give one notice. */
export function noteReconnect() {
  const now = Date.now();
  if (now - lastNoticeAt < NOTICE_GAP_MS) return;
  lastNoticeAt = now;
  reconnected.emit();
}

const definitelyOffline = createStore(false);

/** The device itself says that it has no network. */
export const isDefinitelyOffline = definitelyOffline.get;
export const useDefiniteOffline = () => definitelyOffline.use();
export const subscribeDefiniteOffline = definitelyOffline.subscribe;
export const setDefinitelyOffline = definitelyOffline.set;
