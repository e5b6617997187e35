import { api } from '@/api/api';
import type { AutofillEntry } from '@/api/endpoints/devices/cloudBrowser';
import { addedItems, sendOrFind } from '@/api/request/lostAnswers';
import { readAutofill, type SavedItem } from './savedRecords';

type NewItem = {
  ownerId: string;
  part: 'card' | 'bank';
  values: Readonly<Record<string, string>>;
  entry: AutofillEntry;
  /** The list as it was before this item. */
  savedItems: readonly SavedItem[];
};

/**
 * Saves a new card or account. If the server's answer is lost, looks for the entry in the list, because a
 * retry would save it twice.
 */
export function saveNewItem({ ownerId, part, values, entry, savedItems }: NewItem): Promise<unknown> {
  const number = values[part === 'card' ? 'cc-number' : 'bank-number'] ?? '';
  const lastDigits = number.replace(/\W/g, '').slice(-4);
  return sendOrFind(
    () => api.saveBrowserAutofill(part, values, { ownerId }, entry),
    async () =>
      addedItems(savedItems, readAutofill(await api.getBrowserAutofill({ ownerId }))?.[part]).some(
        ({ text }) => text.includes(lastDigits),
      ),
  );
}
