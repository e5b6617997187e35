import { useChat } from '@/chat/state/ChatContext';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { FadedReply } from './FadedReply';

/** Shows the earlier reply in the row of the new one, which is still empty. */
export function ReplacedReply({ row }: { row: ChatRow }) {
  const chat = useChat();
  const reply = chat.replacedReply.use((replaced) => (replaced?.newRowId === row.id ? replaced.reply : null));
  if (!reply || row.text || row.tools?.length || row.errored) return null;
  return <FadedReply reply={reply} />;
}
