import { replyEvent } from '@/conversations/activity/chatEvents';
import type { StreamEvent } from '@/conversations/reply/streamEvents';
import { secureStorage } from '@/platform/storage/secureStorage';
import { isInCloud } from './browserTools';

const KEY = 'duriv.browser.seen';

let isMarked = false;

function markBrowserSeen() {
  if (isMarked) return;
  isMarked = true;
  void secureStorage.setItem(KEY, '1').catch(() => {});
}

function takeEvent(_conversationId: string, event: StreamEvent) {
  if (event.type !== 'tool_end') return;
  const { id = '', name = '', output } = event;
  if (isInCloud({ id: id ?? '', name: name ?? '', output })) markBrowserSeen();
}

export const followBrowserUse = () => void replyEvent.subscribe(takeEvent);
