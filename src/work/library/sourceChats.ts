import type { Translate } from '@/i18n/translation';
import { timestampMillis } from '@/lib/timestamps';
import type { LibraryFile } from './libraryFiles';

/** A chat that made files of the library. */
export type LibrarySourceChat = { id: string; title: string; count: number };

/** Those with the newest files first. */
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

/** The name that the server gives the first chat of every account, whatever its language. */
const ASSISTANT_TITLE = 'AI 助手';

export function sourceChatTitle(stored: string | null | undefined, t: Translate): string {
  const title = (stored ?? '').trim();
  return title === ASSISTANT_TITLE ? t('drawer.assistant') : title || t('drawer.newChat');
}
