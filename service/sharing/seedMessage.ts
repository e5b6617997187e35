import type { Message } from '../chats/state';
import { serverTime } from '../core/time';

export const sharedMessage = (is_user: boolean, content: Message['content'], place: number): Message => ({
  id: `a9000000-0000-4000-8000-${String(place).padStart(12, '0')}`,
  db_id: String(place),
  is_user,
  content,
  timestamp: serverTime(),
  metadata: {},
  additional_kwargs: {},
});
