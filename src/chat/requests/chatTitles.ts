import type { ThreadItem } from '@/conversations/threads/threadRecords';
import type { Translate } from '@/i18n/translation';
import { plainWords } from '@/render/plain-text/plainWords';

const NO_TITLE = /^(new chat|AI 助手)?$/i;

/** The title of a chat beside the main one; empty for those that mean "none". */
export function visibleTemporaryChatTitle(title: string | null | undefined): string {
  const given = title?.trim() ?? '';
  return given.toLowerCase() === 'new chat' ? '' : given;
}

/** Some old conversations are stored under names that mean none. */
export function assistantChatTitle(title: string | null | undefined, fallback: string): string {
  const given = title?.trim() ?? '';
  return NO_TITLE.test(given) ? fallback : given;
}

/** What a row of the sidebar is called, wherever it is named. */
export function threadTitle({ kind, title }: ThreadItem, t: Translate): string {
  if (kind === 'ai') return assistantChatTitle(title, t('drawer.assistant'));
  const own = title?.trim() || t('drawer.newChat');
  // The assistant names chats; friends and bots have names.
  return kind === 'chat' ? plainWords(own) : own;
}
