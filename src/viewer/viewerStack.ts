import type { ViewerItem } from '@/files/viewerItem';
import type { PreparedViewerItem } from './prepareItem';

export type GalleryEntry = ViewerItem & { key: string };

export type ViewerGallery = {
  entries: readonly GalleryEntry[];
  index: number;
};

export type ViewerStackEntry = {
  id: number;
  userId: string | null;
  item: PreparedViewerItem;
  gallery: ViewerGallery | null;
};

/** Without duplicates. Null if the tapped file can't be displayed. */
export function galleryOf(items: readonly ViewerItem[], tappedIndex: number): ViewerGallery | null {
  const keyOf = ({ key, uri }: ViewerItem) => key ?? uri ?? '';
  const tappedItem = items[tappedIndex];
  if (!tappedItem?.uri) return null;
  const entries = new Map<string, GalleryEntry>();
  for (const item of items) {
    const key = keyOf(item);
    if (item.uri && !entries.has(key)) entries.set(key, { ...item, key });
  }
  return { entries: [...entries.values()], index: [...entries.keys()].indexOf(keyOf(tappedItem)) };
}

/** Also closes all viewers that were opened from this one. */
export function closeViewer(stack: readonly ViewerStackEntry[], id: number): readonly ViewerStackEntry[] {
  const index = stack.findIndex((entry) => entry.id === id);
  return index === -1 ? stack : stack.slice(0, index);
}
