import { replyEvent } from '@/conversations/activity/chatEvents';
import type { StreamEvent } from '@/conversations/reply/streamEvents';
import { secureStorage } from '@/platform/storage/secureStorage';
import { isInCloud } from './browserTools';

/** Remembers that the cloud browser was used on this device. The app itself doesn't read this yet. */
const KEY = 'duriv.browser.seen';

let isMarked = false;

function markBrowserSeen() {
  if (isMarked) return;
  isMarked = true;
  void secureStorage.setItem(KEY, '1').catch(() => {});
}

function handleEvent(_conversationId: string, event: StreamEvent) {
  if (event.type !== 'tool_end') return;
  const { id, name, output } = event;
  if (isInCloud({ id: id ?? '', name: name ?? '', output })) markBrowserSeen();
}

export const followBrowserUse = () => void replyEvent.subscribe(handleEvent);
