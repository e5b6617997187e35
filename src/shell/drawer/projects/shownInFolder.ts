import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { type DrawerPlace, placeOfThread } from '../drawerPlaces';

const SHOWN_CHATS = 5;

/** The newest chats, and the open one if it is older. */
export function shownInFolder(
  chats: readonly ThreadItem[],
  currentPlace: DrawerPlace | null,
): readonly ThreadItem[] {
  const current = chats.slice(SHOWN_CHATS).find((chat) => placeOfThread(chat) === currentPlace);
  return [...chats.slice(0, SHOWN_CHATS), ...(current ? [current] : [])];
}
