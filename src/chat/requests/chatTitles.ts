import { personName } from '@/api/records/people';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { readsLikeOurs } from '@/i18n/productNames';
import type { Translate } from '@/i18n/translation';
import { plainWords } from '@/render/plain-text/plainWords';
import { isGuestThread } from '@/sharing/membership/chatPeople';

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

/**
 * What a row of the sidebar is called, wherever it is named. No chat of somebody else passes for the assistant's, nor does
 * another assistant: a misled reply may have made that one.
 */
export function threadTitle(thread: ThreadItem, t: Translate): string {
  const { id, kind, title, owner } = thread;
  if (kind === 'ai') return assistantChatTitle(title, t('drawer.assistant'));
  const own = title?.trim() || t('drawer.newChat');
  // The assistant names chats; friends and bots have names.
  const given = kind === 'chat' ? plainWords(own) : own;
  const other = /^bot/.test(kind) ? { id: String(id) } : isGuestThread(thread) && owner;
  return other && readsLikeOurs(given) ? personName({ ...other, name: given }) : given;
}
