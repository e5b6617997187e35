import type { OpenChat } from '@/chat/openChat';

/** Something was said in the chat, by writing or in a call. */
export function useHasRows({ chatRows, voiceRows }: OpenChat): boolean {
  const isWritten = chatRows.use((rows) => rows.length > 0);
  return voiceRows.use((rows) => rows.length > 0) || isWritten;
}
