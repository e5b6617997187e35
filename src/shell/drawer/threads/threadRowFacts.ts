import type { ThreadItem } from '@/conversations/threads/threadRecords';
import type { Translate } from '@/i18n/translation';
import { isGuestThread, isSharedThread, threadPeople } from '@/sharing/membership/chatPeople';

export const isLive = (thread: ThreadItem, streamingIds: ReadonlySet<string>): boolean =>
  Boolean(thread.is_streaming || thread.replying || thread.replying_bot) ||
  (thread.kind !== 'room' && streamingIds.has(String(thread.id)));

/** Whether the thread can be selected together with others, for instance to delete them. */
export const isPickable = (thread: ThreadItem): boolean =>
  !thread.official && thread.kind !== 'ai' && thread.kind !== 'bot' && !isGuestThread(thread);

export const isOfFriend = ({ kind, official }: ThreadItem): boolean => kind === 'room' && !official;

type RowFacts = { live: boolean; userId: string };

/** For screen readers: what the row shows only by pictures and colors. */
export function spokenDetails(thread: ThreadItem, { live, userId }: RowFacts, t: Translate): string {
  const { members, replying_bot } = thread;
  const others = isSharedThread(thread) ? threadPeople(thread, userId).length : 0;
  const parts = [
    isOfFriend(thread) && t('friendProfile.friend'),
    others > 0 && t('chatMembers.membersLabel', { count: Math.max(members?.count ?? 0, others) + 1 }),
    live && (replying_bot?.name ? t('bots.processing', { name: replying_bot.name }) : t('drawer.replying')),
  ];
  return parts.filter(Boolean).join(', ');
}
