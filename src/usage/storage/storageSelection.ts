/*
 * Keeps the items picked for deletion across both tabs. The items live in a plain map, and a store
 * holds the mode and the sums per tab; changes go to the map first and then to the store, whose
 * update makes subscribers read the map again. Changing the map without setting the store would
 * leave rows with stale checkmarks.
 */
import type { StorageItem, StorageUsage } from '@/api/endpoints/account/usage';
import { createStore } from '@/lib/store';
import { amountOf } from '@/usage/credits/creditAmounts';
import { itemKey, itemsOf, kindOf, type StorageTab } from './storedItems';

/** Of the selected items in a tab. */
type Sums = { readonly count: number; readonly bytes: number };
type Selection = {
  readonly selecting: boolean;
  readonly files: Sums;
  readonly apps: Sums;
};

const NONE: Sums = { count: 0, bytes: 0 };
const NOT_SELECTING: Selection = { selecting: false, files: NONE, apps: NONE };

const tabOf = ({ kind }: StorageItem): StorageTab => (kind === 'app' ? 'apps' : 'files');

/**
 * Each row subscribes only to its own item, and sums are updated step by step, so that selecting stays fast
 * among thousands of rows.
 */
export function createStorageSelection() {
  const picked = new Map<string, StorageItem>();
  const store = createStore(NOT_SELECTING);

  /** Selects or deselects an item. Returns the new sums. */
  const changeItem = (item: StorageItem, isPicked: boolean, sums: Selection): Selection => {
    const key = itemKey(item);
    const before = picked.get(key);
    // Skips unknown kinds and items already in the wanted state, so a duplicate in a list isn't
    // counted twice.
    if (!kindOf(item) || Boolean(before) === isPicked) return sums;
    const sign = isPicked ? 1 : -1;
    if (isPicked) picked.set(key, item);
    else picked.delete(key);
    const tab = tabOf(item);
    // Deselecting subtracts the size recorded when the item was picked. If it was picked at 100
    // bytes and a refreshed list says 120, subtracting 120 would leave the sum at -20.
    const { count, bytes } = sums[tab];
    return {
      ...sums,
      [tab]: { count: count + sign, bytes: bytes + sign * amountOf((before ?? item).bytes) },
    };
  };
  const changeAll = (items: readonly StorageItem[], isPicked: boolean) =>
    store.set(items.reduce((sums, item) => changeItem(item, isPicked, sums), store.get()));

  const exit = () => {
    picked.clear();
    store.set(NOT_SELECTING);
  };

  return {
    use: store.use,
    usePicked: (key: string) => store.use(() => picked.has(key)),
    picked: () => [...picked.values()],

    start(item?: StorageItem) {
      picked.clear();
      // Turns the mode on even without an item, or with one that can't be selected.
      store.set({ ...NOT_SELECTING, selecting: true });
      if (item) changeAll([item], true);
    },
    exit,
    toggle: (item: StorageItem) => changeAll([item], !picked.has(itemKey(item))),
    toggleAll(items: readonly StorageItem[]) {
      const selectable = items.filter(kindOf);
      // A partly picked list becomes fully picked; only a fully picked one is cleared. Items of
      // the other tab keep their state.
      changeAll(selectable, !selectable.every((item) => picked.has(itemKey(item))));
    },
    /** Deselects items that have been deleted elsewhere. */
    deselectMissing(storage: StorageUsage) {
      // Without this return, the last line would end a selection mode in which nothing has been
      // picked yet.
      if (!picked.size) return;
      const existingKeys = new Set([...itemsOf(storage, 'files'), ...itemsOf(storage, 'apps')].map(itemKey));
      changeAll(
        [...picked.values()].filter((item) => !existingKeys.has(itemKey(item))),
        false,
      );
      if (!picked.size) exit();
    },
  };
}

export type StorageSelection = ReturnType<typeof createStorageSelection>;
