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
  | 'add people'
  | 'files'
  | 'uploads'
  | 'computers';

export const openSheets = () => ({
  moreMenuAnchor: createStore<MenuAnchor | null>(null),
  openSheet: createStore<ChatSheet | null>(null),

  /** True while the server deletes all messages. */
  clearingChat: createStore(false),

  /** Keys from `selectedRowKey`; null outside selection mode. */
  selectedRowKeys: createStore<ReadonlySet<string> | null>(null),
  sharePreview: createStore<SharePreview | null>(null),
  /** The reply for which the sheet with its public link is open. */
  sharedReplyId: createStore<string | null>(null),
  /** The message whose copy button shows a tick for a moment. */
  copiedRowId: createStore<string | null>(null),
});

export const showSheet = ({ openSheet }: OpenChat, sheet: ChatSheet | null) => openSheet.set(sheet);
export const showMoreMenu = ({ moreMenuAnchor }: OpenChat, anchor: MenuAnchor | null) =>
  moreMenuAnchor.set(anchor);
