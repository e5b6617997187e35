/*
 * Puts a callback that regenerates the reply into a context around the children, or null while the
 * row can't be regenerated now. The callback depends only on the chat and the row's id, so a
 * changed row with the same id doesn't give consumers a new function.
 */
import { type ReactNode, useCallback } from 'react';
import { useWhenRegenerable } from '@/chat/replies/lastReply';
import { regenerate } from '@/chat/sending/regenerateReply';
import { useChat } from '@/chat/state/ChatContext';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { RetryBuildContext } from '@/render/cards/builds/RetryBuild';

/** Lets cards of failed apps and files offer to request the whole reply again. */
export function RetryableBuilds({ row, children }: { row: ChatRow; children: ReactNode }) {
  const chat = useChat();
  const { id } = row;
  const retry = useCallback(() => void regenerate(chat, id), [chat, id]);
  return (
    <RetryBuildContext value={useWhenRegenerable(chat, row) === 'now' ? retry : null}>
      {children}
    </RetryBuildContext>
  );
}
