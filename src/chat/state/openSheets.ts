import type { SharePreview } from '@/chat/menus/shareMessages';
import type { OpenChat } from '@/chat/openChat';
import { createStore } from '@/lib/store';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';

/** What the chat asks about itself, one thing at a time. */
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

/** Which menu, sheet or mode of the chat is open. */
export const openSheets = () => ({
  moreMenuAnchor: createStore<MenuAnchor | null>(null),
  openSheet: createStore<ChatSheet | null>(null),

  clearingChat: createStore(false),

  /** By `pickedAs`; null while no messages are being picked. */
  selectedRowKeys: createStore<ReadonlySet<string> | null>(null),
  sharePreview: createStore<SharePreview | null>(null),
  /** The reply whose link is shared, by its saved id. */
  sharedReplyId: createStore<string | null>(null),
  /** The message copied a moment ago. */
  copiedRowId: createStore<string | null>(null),
});

/** Null: the one that is open closes. */
export const showSheet = ({ openSheet }: OpenChat, sheet: ChatSheet | null) => openSheet.set(sheet);
export const showMoreMenu = ({ moreMenuAnchor }: OpenChat, anchor: MenuAnchor | null) =>
  moreMenuAnchor.set(anchor);
