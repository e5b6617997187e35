import { createStore } from '@/lib/store';
import {
  askForLibrary,
  type LibraryAccess,
  type LibraryItem,
  type LibraryKind,
  readLibraryAccess,
  readLibraryPage,
} from '@/platform/pictures/photoLibrary';

// The strip is the row of recent photos from which the user can choose without opening a picker.

const PAGE_SIZE = 60;

/** `all` includes videos. */
type StripKind = 'all' | 'photo';

type Strip = { items: readonly LibraryItem[]; cursor?: string; hasNext: boolean; loading: boolean };

const EMPTY: Strip = { items: [], hasNext: false, loading: false };
const KINDS: Readonly<Record<StripKind, readonly LibraryKind[]>> = {
  all: ['photo', 'video'],
  photo: ['photo'],
};

/** Kept after the sheet is closed, so that its photos appear at once when it opens again. */
const strips = {
  all: createStore(EMPTY),
  photo: createStore(EMPTY),
};
const access = createStore<LibraryAccess | null>(null);

export const useStrip = (kind: StripKind): Strip => strips[kind].use();
/** Null until Android has answered. */
export const useStripAccess = (): LibraryAccess | null => access.use();

export async function refreshStrip(kind: StripKind, { asksForAccess = false } = {}): Promise<void> {
  const kinds = KINDS[kind];
  try {
    const current = await readLibraryAccess(kinds);
    // Asks even if `canAsk` is false: Android also says so after the user has merely closed the dialog.
    const next = asksForAccess && !current.granted ? await askForLibrary(kinds) : current;
    access.set(next);
    if (next.granted) await load(kind);
    else strips[kind].set(EMPTY);
  } catch {
    // No error message: the user can still attach photos in other ways.
    access.set(access.get() ?? { granted: false, canAsk: true });
  }
}

export async function loadMore(kind: StripKind): Promise<void> {
  const { hasNext, cursor } = strips[kind].get();
  if (hasNext) await load(kind, cursor);
}

/** `after` is the cursor of the last page. Without it, the strip starts again. */
async function load(kind: StripKind, after?: string) {
  const strip = strips[kind];
  if (strip.get().loading) return;
  strip.set({ ...strip.get(), loading: true });
  try {
    const { items, cursor, hasNext } = await readLibraryPage(KINDS[kind], PAGE_SIZE, after);
    const shownItems = after ? strip.get().items : [];
    const ids = new Set(shownItems.map(({ id }) => id));
    strip.set({
      items: [...shownItems, ...items.filter(({ id }) => !ids.has(id))],
      cursor,
      hasNext,
      loading: false,
    });
  } catch {
    strip.set({ ...strip.get(), hasNext: false, loading: false });
  }
}
