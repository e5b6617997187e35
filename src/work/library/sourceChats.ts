import type { Translate } from '@/i18n/translation';
import { timestampMillis } from '@/lib/timestamps';
import type { LibraryFile } from './libraryFiles';

export type LibrarySourceChat = { id: string; title: string; count: number };

export function librarySourceChats(files: readonly LibraryFile[] = []): LibrarySourceChat[] {
  const chats = new Map<string, LibrarySourceChat & { latest: number }>();
  for (const { source_conversation_id: id, source_title, modified } of files) {
    if (!id) continue;
    const time = timestampMillis(modified) || 0;
    const chat = chats.get(id);
    if (chat) {
      chat.count += 1;
      chat.latest = Math.max(chat.latest, time);
    } else chats.set(id, { id, title: source_title ?? '', count: 1, latest: time });
  }
  return [...chats.values()]
    .sort((one, other) => other.latest - one.latest)
    .map(({ id, title, count }) => ({ id, title, count }));
}

/** The server gives this name to every account's first chat, whatever the language. */
const ASSISTANT_TITLE = 'AI 助手';

export function sourceChatTitle(stored: string | null | undefined, t: Translate): string {
  const title = (stored ?? '').trim();
  return title === ASSISTANT_TITLE ? t('drawer.assistant') : title || t('drawer.newChat');
}
