import type { ThreadItem } from '@/conversations/threads/threadRecords';
import type { Translate } from '@/i18n/translation';
import { plainWords } from '@/render/plain-text/plainWords';

const NO_TITLE = /^(new chat|AI 助手)?$/i;

/** Returns "" for the title that the server gives a chat before the assistant has named it. */
export function visibleTemporaryChatTitle(title: string | null | undefined): string {
  const given = title?.trim() ?? '';
  return given.toLowerCase() === 'new chat' ? '' : given;
}

/** Old conversations may have a placeholder as their title. */
export function assistantChatTitle(title: string | null | undefined, fallback: string): string {
  const given = title?.trim() ?? '';
  return NO_TITLE.test(given) ? fallback : given;
}

/** Until a chat has a title, `firstWords` stand for it. */
export function threadTitle({ kind, title }: ThreadItem, t: Translate, firstWords = ''): string {
  if (kind === 'ai') return assistantChatTitle(title, t('drawer.assistant'));
  const given = kind === 'chat' ? visibleTemporaryChatTitle(title) : title?.trim();
  const name = given || firstWords || t('drawer.newChat');
  // Titles written by the assistant may contain markdown. Names of friends and bots are taken as they are.
  return kind === 'chat' ? plainWords(name) : name;
}
