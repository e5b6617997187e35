import type { PreparedViewerItem } from './prepareItem';
import { closeViewer, galleryOf, type ViewerStackEntry } from './viewerStack';

test('a gallery holds each thing once, and starts at the one that was tapped', () => {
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

test('a viewer closes with those above it, and only once', () => {
  const item: PreparedViewerItem = {
    ...{ name: 'a', uri: 'a', kind: 'image', pages: [], library: false, actions: [] },
  };
  const stack = [1, 2, 3].map((id): ViewerStackEntry => ({ id, userId: 'u', item, gallery: null }));
  const left = closeViewer(stack, 2);
  expect(left.map(({ id }) => id)).toEqual([1]);
  expect(closeViewer(left, 2)).toBe(left);
});
