import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { type DrawerPlace, placeOfThread } from '../drawerPlaces';

const SHOWN_CHATS = 5;

export function shownInFolder(
  chats: readonly ThreadItem[],
  place: DrawerPlace | null,
): readonly ThreadItem[] {
  const current = chats.slice(SHOWN_CHATS).find((chat) => placeOfThread(chat) === place);
  return [...chats.slice(0, SHOWN_CHATS), ...(current ? [current] : [])];
}
