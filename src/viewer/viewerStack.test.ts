import type { PreparedViewerItem } from './prepareItem';
import { closeViewer, galleryOf, type ViewerStackEntry } from './viewerStack';

test('a gallery has no duplicates, and starts with the tapped file', () => {
  const items = [
    { uri: 'a' },
    { uri: 'b', key: 'k' },
    { name: 'without an address' },
    { uri: 'c', key: 'k' },
    { uri: 'd' },
  ];
  const gallery = galleryOf(items, 3);
  expect(gallery?.entries.map(({ uri }) => uri)).toEqual(['a', 'b', 'd']);
  expect(gallery?.index).toBe(1);
  expect(galleryOf(items, 2)).toBeNull();
  expect(galleryOf(items, 9)).toBeNull();
});

test('closing a viewer also closes those above it', () => {
  const item: PreparedViewerItem = {
    ...{ name: 'a', uri: 'a', kind: 'image', pages: [], library: false, actions: [] },
  };
  const stack = [1, 2, 3].map((id): ViewerStackEntry => ({ id, userId: 'u', item, gallery: null }));
  const remaining = closeViewer(stack, 2);
  expect(remaining.map(({ id }) => id)).toEqual([1]);
  expect(closeViewer(remaining, 2)).toBe(remaining);
});
