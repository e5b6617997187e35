import type { SharePreview } from '@/chat/menus/shareMessages';
import type { OpenChat } from '@/chat/openChat';
import { createStore } from '@/lib/store';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';

export type ChatSheet =
  | 'rename'
  | 'deletion'
  | 'clearing'
  | 'leaving'
  | 'projects'
  | 'new project'
  | 'members'
  | 'people'
  | 'files'
  | 'uploads'
  | 'computers';

export const openSheets = () => ({
  moreMenuAnchor: createStore<MenuAnchor | null>(null),
  openSheet: createStore<ChatSheet | null>(null),

  clearingChat: createStore(false),

  /** Keys from `pickedAs`; null if the selection mode is off. */
  selectedRowKeys: createStore<ReadonlySet<string> | null>(null),
  sharePreview: createStore<SharePreview | null>(null),
  /** The saved id of the reply whose link is being shared. */
  sharedReplyId: createStore<string | null>(null),
  /** The message that was copied a moment ago. */
  copiedRowId: createStore<string | null>(null),
});

/** Null closes the open sheet. */
export const showSheet = ({ openSheet }: OpenChat, sheet: ChatSheet | null) => openSheet.set(sheet);
export const showMoreMenu = ({ moreMenuAnchor }: OpenChat, anchor: MenuAnchor | null) =>
  moreMenuAnchor.set(anchor);
