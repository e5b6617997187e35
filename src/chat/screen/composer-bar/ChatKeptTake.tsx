import { useChat } from '@/chat/state/ChatContext';
import { dropKeptTake, retryVoiceTake } from '@/chat/voice/keptTake';
import { KeptTakeBar } from '@/composer/kept-takes/KeptTakeBar';

export function ChatKeptTake() {
  const chat = useChat();
  const take = chat.keptTake.use();
  const busy = chat.retakeBusy.use();
  if (!take) return null;
  const retry = () => void retryVoiceTake(chat);
  return <KeptTakeBar take={take} busy={busy} onRetry={retry} onDelete={() => dropKeptTake(chat)} />;
}
