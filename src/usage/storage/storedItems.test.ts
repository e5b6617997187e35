/*
 * Checks the arithmetic of removing items from the cached usage, and the rules of a selection that
 * spans both tabs. The fixtures share ids across kinds, give one size as a string and include an
 * unknown kind.
 */
import type { StorageItem } from '@/api/endpoints/account/usage';
import { createStorageSelection } from './storageSelection';
import { itemKey, withoutItems } from './storedItems';

const item = (kind: string, id: string, bytes: number | string): StorageItem => ({ kind, id, bytes });
const note = item('note', '1', 100);
const file = item('file', '1', '50');
const unknown = item('hologram', '2', 10);
const app = item('app', '1', 400);
const storage = {
  used_bytes: 560,
  limit_bytes: 1000,
  remaining_bytes: 900,
  files_bytes: 60,
  apps_bytes: 400,
  file_items: [note, file, unknown],
  app_items: [app],
};

test('deleted items are left out, and the sums are reduced', () => {
  // The note's 100 bytes exceed the 60 recorded for files, so that sum stops at 0. Remaining space
  // would be 900 + 500 and stops at the limit of 1000.
  expect(withoutItems(storage, new Set([note, app].map(itemKey)))).toEqual({
    used_bytes: 60,
    limit_bytes: 1000,
    remaining_bytes: 1000,
    files_bytes: 0,
    apps_bytes: 0,
    file_items: [file, unknown],
    app_items: [],
  });
});

test('a selection can contain items of both tabs, but none of an unknown kind', () => {
  const selection = createStorageSelection();
  const keys = () => selection.picked().map(itemKey);
  selection.start(unknown);
  expect(keys()).toEqual([]);
  selection.toggle(app);
  selection.toggleAll(storage.file_items);
  expect(keys()).toEqual(['app:1', 'note:1', 'file:1']);
  // Another device has deleted the note.
  selection.deselectMissing({ ...storage, file_items: [file, unknown] });
  expect(keys()).toEqual(['app:1', 'file:1']);
  // The file is the one selectable item here and is already picked, so the call deselects it.
  selection.toggleAll([file, unknown]);
  expect(keys()).toEqual(['app:1']);
});
