import type { OpenChat } from '@/chat/openChat';

const ECHO_MS = 2500;

/** Some keyboards put the text that was just sent in once more, before what is typed next. */
function withoutEcho({ sentEchoRef, composerText }: OpenChat, typed: string): string | null {
  if (!sentEchoRef?.text || Date.now() - sentEchoRef.at >= ECHO_MS) return null;
  const rest = typed.slice(sentEchoRef.text.length);
  const isEcho = rest !== '' && typed.startsWith(sentEchoRef.text) && rest.startsWith(composerText.get());
  return isEcho ? rest : null;
}

/** Takes what the input holds now. */
export function takeTyped(chat: OpenChat, typed: string) {
  const own = withoutEcho(chat, typed);
  if (own === null) chat.sentEchoRef = null;
  chat.composerText.set(own ?? typed);
}
