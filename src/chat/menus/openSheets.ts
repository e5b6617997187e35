import { createStore } from '@/lib/store';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import type { SharePreview } from './shareMessages';

/** What the chat asks about itself, one thing at a time. */
export type ChatSheet =
  'rename' | 'deletion' | 'clearing' | 'projects' | 'new project' | 'members' | 'files' | 'computers';

/** Which menu, sheet or mode of the chat is open. */
export const openSheets = () => ({
  moreMenuAnchor: createStore<MenuAnchor | null>(null),
  openSheet: createStore<ChatSheet | null>(null),

  /** The page that lists what was found in the chat. */
  searchPageOpen: createStore(false),
  findOpen: createStore(false),
  findQuery: createStore(''),
  findIndex: createStore(0),
  /** Ids of the rows that hold the words, in reading order. */
  findHits: createStore<readonly string[]>([]),
  /** There may be older ones that nobody has counted. */
  findHasMore: createStore(false),

  selectMode: createStore(false),
  selectedRowIds: createStore<ReadonlySet<string>>(new Set()),
  sharePreview: createStore<SharePreview | null>(null),
  /** The message copied a moment ago. */
  copiedRowId: createStore<string | null>(null),
});
