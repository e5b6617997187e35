import { type ReactNode, useCallback } from 'react';
import { useChat } from '@/chat/ChatContext';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { RetryBuildContext } from '@/render/cards/builds/RetryBuild';
import { useRegeneration } from './lastReply';
import { regenerate } from './regenerateReply';

/** The failed builds of a last reply can be asked for once more, with all of it. */
export function RetryableBuilds({ row, children }: { row: ChatRow; children: ReactNode }) {
  const chat = useChat();
  const { id } = row;
  const retry = useCallback(() => void regenerate(chat, id), [chat, id]);
  return (
    <RetryBuildContext value={useRegeneration(chat, row) === 'now' ? retry : null}>
      {children}
    </RetryBuildContext>
  );
}
