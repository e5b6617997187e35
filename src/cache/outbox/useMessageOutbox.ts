import { useRef } from 'react';
import { createOutbox, type Outbox, type OutboxState, openOutbox } from './outboxStore';

/** Waiting messages of a chat. Not persisted, they last as long as the screen. */
export function useMessageOutbox(
  ownerId: string,
  conversationId: string,
  persist = true,
): OutboxState & Pick<Outbox, 'update'> {
  const temporary = useRef<{ chat: string; outbox: Outbox } | null>(null);
  const chat = `${ownerId}:${conversationId}`;
  if (!persist && temporary.current?.chat !== chat) {
    temporary.current = { chat, outbox: createOutbox(null) };
  }

  const outbox = (!persist && temporary.current?.outbox) || openOutbox(ownerId, conversationId);
  const state = outbox.state.use();
  return { ...state, update: outbox.update };
}
