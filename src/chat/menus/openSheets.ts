import { createStore } from '@/lib/store';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';

/** Which menu, sheet or mode of the chat is open. */
export const openSheets = () => ({
  moreMenuAnchor: createStore<MenuAnchor | null>(null),
  renameOpen: createStore(false),
  deleteConfirmOpen: createStore(false),
  clearConfirmOpen: createStore(false),
  projectsMenuOpen: createStore(false),
  newProjectOpen: createStore(false),
  devicePickerOpen: createStore(false),
  computerIntroAllowed: createStore(true),
  uploadedFilesOpen: createStore(false),
  chatFilesOpen: createStore(false),
  membersOpen: createStore(false),
  addPeopleOpen: createStore(false),

  profileOpen: createStore(false),
  profileSearching: createStore(false),
  profileQuery: createStore(''),

  findOpen: createStore(false),
  findQuery: createStore(''),
  findIndex: createStore(0),

  selectMode: createStore(false),
  selectedRowIds: createStore<ReadonlySet<string>>(new Set()),
  /** The rows to be shared as a picture, or by a link. */
  sharePreview: createStore<readonly string[] | null>(null),
  shareLinkTarget: createStore<string | null>(null),
  /** The message copied a moment ago. */
  copiedRowId: createStore<string | null>(null),
});
